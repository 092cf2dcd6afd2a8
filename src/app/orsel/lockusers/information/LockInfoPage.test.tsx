/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { settings } from '@orsel/foundation/settings';
import { strings } from '@orsel/i18n/strings';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { openScreen } from '@orsel/testing/openScreen';
import { openStore } from '@orsel/testing/openStore';
import { signInAndLoadCard } from '@orsel/testing/signInAndLoadCard';
import { waitUntil } from '@orsel/testing/waitUntil';
import { faults } from '@simulator/cloud/Faults';
import { simulatedWorld } from '@simulator/testing';
import { LockDetailPageStore } from '../../lockdetail/LockDetailPageStore';
import { makerInfo } from './deviceInfo';
import { LockInfoPage } from './LockInfoPage';

const simulated = simulatedWorld();

test('deletes a lock, or shows an error and keeps it', async () => {
  const { generalLock, account, user } = createLockOwner(simulated.world);
  const lockInfo = await signInAndLoadCard(user, generalLock.deviceId);
  const detailPage = openStore(new LockDetailPageStore(lockInfo));
  const page = openScreen(LockInfoPage, { lockInfo });
  const deleteLock = async () => {
    await page.press('删除门锁');
    await page.press('确定');
  };
  // Deleting a lock begins with this request.
  faults(simulated.world).set('GENERAL_LOCK_GET_DEVICE_MOC', { code: 7, times: 1 });
  await deleteLock();
  await page.waitForText(strings('errorMessage.ERROR_DELETE_LOCK_ERROR'));
  expect(account.hasDevice(generalLock.lock.serial)).toBe(true);
  await deleteLock();
  // Closing the lock's main screen also closes the screens above it.
  await waitUntil(() => detailPage.navigationCalls.length > 0);
  expect(detailPage.navigationCalls).toEqual([['goBack']]);
  page.unmount();
  detailPage.unmount();
  expect(account.hasDevice(generalLock.lock.serial)).toBe(false);
});

const defaultValues = ['', '', 'Tolvin智能生活', settings.customerServicePhone];

// Only Tolvin locks show rows without a value.
test.each<[DeviceProfile, string[]]>([
  [{ BrandName: 'Tolvin' }, defaultValues],
  [{ BrandName: 'Dunmarch' }, []],
  [{ ServiceHotline: '110' }, ['110']],
])('for the profile %j, the manufacturer rows contain %j', (profile, values) => {
  expect(makerInfo(profile).map(({ value }) => value)).toEqual(values);
});
