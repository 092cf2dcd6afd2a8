/** @jest-environment ./src/app/orsel/testing/drawing.cjs */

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
import { flags } from '@simulator/devices/lock/usersAndKeys';
import { simulatedWorld } from '@simulator/testing';
import { pace } from '@simulator/world/Pace';
import type { KeyType } from '../routes';
import { LMLockKeyDetailPage } from './LMLockKeyDetailPage';
import { LMLockUserFingerDetailPage } from './LMLockUserFingerDetailPage';
import { LMLockUserKeyListPage } from './LMLockUserKeyListPage';

const simulated = simulatedWorld();
afterEach(() => jest.useRealTimers());

async function meetRobin(options: LockOptions = {}) {
  const { lock } = await enterManagementMode(simulated.world, { model: 'Z6R', ...options });
  const manager = managedLock();
  managedUsers().sendUserListFromLock();
  await waitUntil(() => manager.lockUsers !== undefined);
  return { lock, userInfo: manager.lockUsers?.[1] as LockUserRecord };
}

/** Robin's key of this name, as the list of such keys leads to it. */
async function meetKey(keyType: KeyType, name: string, options?: LockOptions) {
  const { lock, userInfo } = await meetRobin(options);
  for (const key of lock.keys) {
    // It opens at some hours only, whatever else is changed about it.
    key.flags = flags.timered;
  }
  const list = openScreen(LMLockUserKeyListPage, { userInfo, keyType });
  await list.press(name);
  list.close();
  return { lock, params: list.steps.at(-1)?.[2] };
}

test('fingerprints that somebody has asked for and left never fill the list of phones', async () => {
  const { userInfo } = await meetRobin();
  pace(simulated.world).name = 'usual';
  const open = (keyType: KeyType) => openScreen(LMLockUserKeyListPage, { userInfo, keyType });
  open('finger').close();
  const phones = open('phone');
  await phones.shows('暂无手机');
  phones.close();
  open('phone').close();
  const fingers = open('finger');
  await fingers.shows('Thumb');
  expect([userInfo.fingerCount, userInfo.phoneCount]).toEqual([1, 0]);
});

test('keys that the lock refuses to list are not said to be missing', async () => {
  const { lock, userInfo } = await meetRobin();
  lock.faults = { refuse: 'BLE_ERR_BIZ_SAVE_DATA_FAILED' };
  const list = openScreen(LMLockUserKeyListPage, { userInfo, keyType: 'finger' });
  await list.shows(strings('common.getDataFailPopContent'));
  expect(userInfo.fingerCount).toBe(1);
  await list.press(strings('common.retryTxt'));
  await list.shows('Thumb');
  list.close();

  lock.faults = { refuse: 'BLE_ERR_BIZ_KEY_NOT_EXISTS' };
  openScreen(LMLockUserKeyListPage, { userInfo, keyType: 'phone' });
  await list.shows('暂无手机');
});

test('a disabled card opens nothing, and stays disabled under another owner', async () => {
  const { lock, params } = await meetKey('card', 'Key ring');
  const detail = openScreen(LMLockKeyDetailPage, params as ParamsOf<'lockManageLockKeyDetail'>);
  await detail.press('禁用卡扣钥匙');
  await detail.press('立即禁用');
  await detail.shows('(已禁用)');
  lock.isOpen = false;
  unlockWithCard(lock);
  expect(lock.isOpen).toBe(false);

  await detail.press(/^用户/);
  const choice = detail.steps.at(-1)?.[2] as { passbackUser: (user: unknown) => void };
  choice.passbackUser(managedLock().lockUsers?.[2]);
  await detail.shows('小美');
  expect(lock.keys.find(({ userId }) => userId === 2)?.flags).toBe(flags.timered | flags.forbidden);
});

test('a fingerprint gets another name, and goes', async () => {
  const { lock, params } = await meetKey('finger', 'Thumb');
  const finger = params as ParamsOf<'lockManageFingerDetail'>;
  const list = openScreen(LMLockUserKeyListPage, finger);
  const detail = openScreen(LMLockUserFingerDetailPage, finger);
  await detail.write('右手拇指');
  await detail.press('完成');
  const names = () => lock.keys.map(({ name }) => decodeName(name));
  await waitUntil(() => names()[0] === '右手拇指');
  expect(names()).toEqual(['右手拇指', 'Key ring']);
  await detail.press('删除指纹');
  await detail.press('立即删除');
  await waitUntil(() => lock.keys.length === 1);
  await list.shows('暂无指纹');
  await waitUntil(() => detail.steps.length === 2);
});

test.each<[string, LockFaults]>([
  ['once it is deleted', {}],
  ['also where the answer to that is lost', { lostAnswer: ble.BLE_P_CMD_KEY_DELETE_RET }],
  ['also where it was lost before', { refuse: 'BLE_ERR_BIZ_KEY_NOT_EXISTS' }],
])('with the key of this phone the lock leaves its account, %s', async (_, tricks) => {
  const { lock, params } = await meetKey('phone', '手机', { knowsPhone: true });
  const detail = openScreen(LMLockKeyDetailPage, params as ParamsOf<'lockManageLockKeyDetail'>);
  const listed = () => tolvinLocks().filterRemoveLock([{ sn: lock.serial }]);
  lock.faults = { refuse: 'BLE_ERR_BIZ_SAVE_DATA_FAILED' };
  await detail.press('删除手机');
  await detail.press('立即删除');
  await detail.shows('删除失败');
  expect(await listed()).toHaveLength(1);
  lock.faults = tricks;
  await detail.press('删除手机');
  const told = jest.fn();
  simulated.world.onEnd(AppEventBus.addListener(EventType.EVENT_TYPE_ON_DELETE_DEVICE, told));
  freezeTime();
  await detail.press('立即删除');
  // Nobody has to wait for it.
  detail.close();
  await new Promise(setImmediate);
  managedUsers().sendDeleteUserFromLock(2);
  await fastForward(waitUntil(() => told.mock.calls.length > 0));
  expect(await listed()).toEqual([]);
});
