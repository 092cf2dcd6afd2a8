import { JPushType } from '@orsel/cloud/push/JPushType';
import { locks } from '@orsel/foundation/constants/locks';
import { allLocks, lockLabel } from '@simulator/actions/currentLock';
import { getGeneralLock } from '@simulator/devices/general/generalLocks';
import type { Lock } from '@simulator/devices/lock/Lock';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { setUpJourney } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

// Responses take as long as real ones, and don't always arrive in order.
const journey = setUpJourney({ pace: 'usual' });

test('unlocks a lock over Bluetooth and shows the new record', async () => {
  const { page, world } = journey;
  seedSampleWorld(world);
  await startSignedIn(journey);
  await page.getByRole('button', { name: /^Holiday home/ }).click();
  await page.getByText('Locked', { exact: true }).waitFor();
  // Only the oldest of the three listed records is an unlock by phone. The new record pushes it out of the
  // list.
  const phoneUnlock = page.getByText('手机蓝牙开锁');
  // The text of a record begins with its time, so the new record has a different text.
  const oldestRecord = (await phoneUnlock.textContent()) ?? '';

  await page.getByRole('button', { name: '蓝牙开锁' }).click();
  await page.getByText('Unlock successful').waitFor();
  await page.getByText('Unlocked', { exact: true }).waitFor();
  await page.getByText(oldestRecord).waitFor({ state: 'detached' });
  await phoneUnlock.waitFor();
  await page.getByText('Locked', { exact: true }).waitFor();
});

test("closes the lock's screen when the owner suspends the user", async () => {
  const { page, world } = journey;
  seedSampleWorld(world);
  // The app runs in Chinese, like the push message below.
  world.phone.properties = { ...world.phone.properties, locale: 'zh-Hans-CN' };
  await startSignedIn(journey);
  await page.getByRole('button', { name: /^Front door/ }).click();
  await page.getByRole('button', { name: '实时查看', exact: true }).waitFor();

  const lock = allLocks(world).find((one) => lockLabel(one).startsWith('Front door'));
  const generalLock = getGeneralLock(lock as Lock);
  const getCardRow = generalLock.cardRow.bind(generalLock);
  // From now on, the cloud reports that the user is suspended.
  jest.spyOn(generalLock, 'cardRow').mockImplementation((account) => {
    const { extData, ...rest } = getCardRow(account);
    const showType = locks.LOCK_INFO_SHOW_TYPE_USER_FORBIDDEN;
    return { ...rest, extData: { ...extData, showType } };
  });
  const data = 'Robin暂停了您的权限';
  world.phone.receiveMessage({ type: JPushType.JPUSH_REMOTE_USER_DISABLE, data });
  await page.getByText(data).waitFor();
  await page.getByRole('button', { name: '确定' }).click();
  await page.getByRole('tab').first().waitFor();
});
