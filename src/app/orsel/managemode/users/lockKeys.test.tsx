/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */

import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import type { ParamsOf } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { LockUserRecord } from '@orsel/lockchannel/records/LockUserRecord';
import { managedUsers } from '@orsel/lockchannel/UserController';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { enterManagementMode } from '@orsel/testing/enterManagementMode';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { openScreen } from '@orsel/testing/openScreen';
import { waitUntil } from '@orsel/testing/waitUntil';
import { unlockWithCard } from '@simulator/devices/lock/atDoor';
import { decodeName } from '@simulator/devices/lock/fields';
import type { LockOptions } from '@simulator/devices/lock/Lock';
import type { LockFaults } from '@simulator/devices/lock/LockFaults';
import { flagBits } from '@simulator/devices/lock/usersAndKeys';
import { simulatedWorld } from '@simulator/testing';
import { pace } from '@simulator/world/Pace';
import type { KeyType } from '../routes';
import { LMLockKeyDetailPage } from './LMLockKeyDetailPage';
import { LMLockUserFingerDetailPage } from './LMLockUserFingerDetailPage';
import { LMLockUserKeyListPage } from './LMLockUserKeyListPage';

const simulated = simulatedWorld();
afterEach(() => jest.useRealTimers());

/** Returns a lock with sample users, and the app's record of one of them, Robin. */
async function setUpRobin(options: LockOptions = {}) {
  const { lock } = await enterManagementMode(simulated.world, { model: 'Z6R', ...options });
  const manager = managedLock();
  managedUsers().sendUserListFromLock();
  await waitUntil(() => manager.lockUsers !== undefined);
  return { lock, userInfo: manager.lockUsers?.[1] as LockUserRecord };
}

/** Presses the key with this name in Robin's list. Returns the lock, and the params for the key's screen. */
async function openKeyFromList(keyType: KeyType, name: string, options?: LockOptions) {
  const { lock, userInfo } = await setUpRobin(options);
  for (const key of lock.keys) {
    // Restricts the key to certain hours. Changing its owner or disabling it must not remove the restriction.
    key.flags = flagBits.timered;
  }
  const list = openScreen(LMLockUserKeyListPage, { userInfo, keyType });
  await list.press(name);
  list.unmount();
  return { lock, params: list.navigationCalls.at(-1)?.[2] };
}

test('lists only keys of the chosen type after a quick switch between fingerprints and phones', async () => {
  const { userInfo } = await setUpRobin();
  // Makes the lock answer as slowly as a real one.
  pace(simulated.world).name = 'usual';
  const openList = (keyType: KeyType) => openScreen(LMLockUserKeyListPage, { userInfo, keyType });
  openList('finger').unmount();
  const phones = openList('phone');
  await phones.waitForText('暂无手机');
  phones.unmount();
  openList('phone').unmount();
  const fingers = openList('finger');
  await fingers.waitForText('Thumb');
  expect([userInfo.fingerCount, userInfo.phoneCount]).toEqual([1, 0]);
});

test('shows an error if the lock refuses to list the keys, and an empty list if the user has none', async () => {
  const { lock, userInfo } = await setUpRobin();
  lock.faults = { refuse: 'BLE_ERR_BIZ_SAVE_DATA_FAILED' };
  const list = openScreen(LMLockUserKeyListPage, { userInfo, keyType: 'finger' });
  await list.waitForText(strings('common.getDataFailPopContent'));
  expect(userInfo.fingerCount).toBe(1);
  await list.press(strings('common.retryTxt'));
  await list.waitForText('Thumb');
  list.unmount();

  lock.faults = { refuse: 'BLE_ERR_BIZ_KEY_NOT_EXISTS' };
  const phones = openScreen(LMLockUserKeyListPage, { userInfo, keyType: 'phone' });
  await phones.waitForText('暂无手机');
});

test('disables a card, and keeps it disabled after a change of owner', async () => {
  const { lock, params } = await openKeyFromList('card', 'Key ring');
  const detail = openScreen(LMLockKeyDetailPage, params as ParamsOf<'lockManageLockKeyDetail'>);
  await detail.press('禁用卡扣钥匙');
  await detail.press('立即禁用');
  await detail.waitForText('(已禁用)');
  lock.isOpen = false;
  unlockWithCard(lock);
  expect(lock.isOpen).toBe(false);

  await detail.press(/^用户/);
  const choice = detail.navigationCalls.at(-1)?.[2] as { passbackUser: (user: unknown) => void };
  choice.passbackUser(managedLock().lockUsers?.[2]);
  await detail.waitForText('小美');
  expect(lock.keys.find(({ userId }) => userId === 2)?.flags).toBe(
    flagBits.timered | flagBits.forbidden,
  );
});

test('renames and deletes a fingerprint', async () => {
  const { lock, params } = await openKeyFromList('finger', 'Thumb');
  const finger = params as ParamsOf<'lockManageFingerDetail'>;
  const list = openScreen(LMLockUserKeyListPage, finger);
  const detail = openScreen(LMLockUserFingerDetailPage, finger);
  await detail.typeText('右手拇指');
  await detail.press('完成');
  const names = () => lock.keys.map(({ name }) => decodeName(name));
  await waitUntil(() => names()[0] === '右手拇指');
  expect(names()).toEqual(['右手拇指', 'Key ring']);
  await detail.press('删除指纹');
  await detail.press('立即删除');
  await waitUntil(() => lock.keys.length === 1);
  await list.waitForText('暂无指纹');
  // Goes back after saving the new name, and again after the deletion.
  await waitUntil(() => detail.navigationCalls.length === 2);
});

test.each<[string, LockFaults]>([
  ['is deleted', {}],
  ['is deleted but the answer is lost', { lostAnswer: ble.BLE_P_CMD_KEY_DELETE_RET }],
  ['was already deleted', { refuse: 'BLE_ERR_BIZ_KEY_NOT_EXISTS' }],
])("removes the lock from the account when this phone's key %s", async (_, lockFaults) => {
  const { lock, params } = await openKeyFromList('phone', '手机', { knowsPhone: true });
  const detail = openScreen(LMLockKeyDetailPage, params as ParamsOf<'lockManageLockKeyDetail'>);
  // `filterRemoveLock` keeps only the locks that haven't been removed.
  const listedLocks = () => tolvinLocks().filterRemoveLock([{ sn: lock.serial }]);
  lock.faults = { refuse: 'BLE_ERR_BIZ_SAVE_DATA_FAILED' };
  await detail.press('删除手机');
  await detail.press('立即删除');
  await detail.waitForText('删除失败');
  expect(await listedLocks()).toHaveLength(1);
  lock.faults = lockFaults;
  await detail.press('删除手机');
  const onDelete = jest.fn();
  simulated.world.onEnd(AppEventBus.addListener(EventType.EVENT_TYPE_ON_DELETE_DEVICE, onDelete));
  freezeTime();
  await detail.press('立即删除');
  // The lock must be removed even if the screen closes, and even if the app sends another command meanwhile.
  detail.unmount();
  await new Promise(setImmediate);
  managedUsers().sendDeleteUserFromLock(2);
  await fastForward(waitUntil(() => onDelete.mock.calls.length > 0));
  expect(await listedLocks()).toEqual([]);
});
