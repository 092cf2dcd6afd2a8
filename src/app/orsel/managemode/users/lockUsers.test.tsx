/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
import { releasePendingPresses } from '@components/pendingPresses';
import { lateToasts } from '@orsel/framework/hud/toasts';
import { strings } from '@orsel/i18n/strings';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { LockUserRecord } from '@orsel/lockchannel/records/LockUserRecord';
import { managedUsers } from '@orsel/lockchannel/UserController';
import { enterManagementMode } from '@orsel/testing/enterManagementMode';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { openScreen } from '@orsel/testing/openScreen';
import { openStore } from '@orsel/testing/openStore';
import { waitUntil } from '@orsel/testing/waitUntil';
import { unlockWithFinger } from '@simulator/devices/lock/atDoor';
import { decodeName, u16 } from '@simulator/devices/lock/fields';
import type { Lock } from '@simulator/devices/lock/Lock';
import { storeKey } from '@simulator/devices/lock/storeKey';
import { createLockKey } from '@simulator/devices/lock/usersAndKeys';
import { simulatedWorld } from '@simulator/testing';
import { screen } from '@testing-library/react';
import { LMAddLockUserPage } from './LMAddLockUserPage';
import { LMLockUserChangeNamePage } from './LMLockUserChangeNamePage';
import { LMLockUserChangeNamePageStore } from './LMLockUserChangeNamePageStore';
import { LMLockUserDetailPage } from './LMLockUserDetailPage';
import { LMLockUserInfoPage } from './LMLockUserInfoPage';
import { LMLockUserInfoPageStore } from './LMLockUserInfoPageStore';
import { findLockUser } from './lockRecords';
import { NewUser } from './NewUser';

const simulated = simulatedWorld();
afterEach(() => jest.useRealTimers());
const namesOn = ({ users }: Lock) => users.map(({ name }) => decodeName(name));

/** Robin, whose finger opens the lock, and what the app knows of them. */
async function meetRobin() {
  const { lock } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  const manager = managedLock();
  managedUsers().sendUserListFromLock();
  await waitUntil(() => manager.lockUsers !== undefined);
  const userInfo = manager.lockUsers?.[1] as LockUserRecord;
  const opensTheDoor = () => {
    lock.isOpen = false;
    unlockWithFinger(lock, 1);
    return lock.isOpen;
  };
  return { lock, userInfo, opensTheDoor };
}

test('a new user gets a name that the lock can keep, and goes on to their first key', async () => {
  const { lock } = await meetRobin();
  const { write, press, shows, leads, steps } = openScreen(LMAddLockUserPage, {
    nextAction: ble.ADD_LOCK_USER_NEXT_ACTION_AUTH_KEY,
    authType: ble.SELECT_AUTH_FINGER,
  });
  expect(screen.getByRole('textbox')).toHaveProperty('value', '用户01');
  for (const [name, complaint] of [
    ['', '请输入正确的用户名'],
    ['一二三四五六七八9', '用户名不超过16个字符'],
    ['👋', '用户名中存在不合法字符'],
  ] as const) {
    await write(name);
    await press('下一步');
    await shows(complaint);
  }
  await write('小美');
  await press('下一步');
  await shows('该名称已存在，请重新设置');
  await press('确定');
  expect(steps).toEqual([]);

  await write('一二三四五六七八');
  await press('下一步');
  await leads('replace', 'authKey', {
    authType: ble.SELECT_AUTH_FINGER,
    keyTypeName: '指纹',
    lockUser: expect.objectContaining({ lockUserId: 3 }),
  });
  expect(namesOn(lock)).toContain('一二三四五六七八');
});

test('who was created without an answer is gone on with', async () => {
  const { lock } = await meetRobin();
  freezeTime();
  lock.faults = { lostAnswer: ble.BLE_P_CMD_USER_CREATE_RET };
  const goOn = jest.fn();
  const store = new LMLockUserInfoPageStore({ userInfo: new LockUserRecord() });
  const { close } = openStore(store);
  const user = new NewUser(store, goOn);
  // By the keyboard, and by the button.
  user.create();
  user.create();
  await fastForward(waitUntil(() => goOn.mock.calls.length > 0));
  expect([goOn.mock.calls, namesOn(lock)]).toEqual([
    [[findLockUser(3)]],
    ['User', 'Robin', '小美', '用户01'],
  ]);
  close();
});

test('a change whose answer is lost counts once the lock tells of it', async () => {
  const { lock, userInfo } = await meetRobin();
  freezeTime();
  lock.faults = { lostAnswer: ble.BLE_P_CMD_USER_EDIT_RET };
  const naming = new LMLockUserChangeNamePageStore({ type: 'user', userInfo });
  const { steps, toast } = openStore(naming);
  naming.renameForm.write('Bobby');
  await fastForward(naming.renameForm.save());
  expect([namesOn(lock)[1], steps, toast()]).toEqual(['Bobby', [['goBack']], undefined]);
});

/** Of what the lock says next, these answers don't come. */
function lose(lock: Lock, lost: number[]) {
  const say = lock.say.bind(lock);
  jest.spyOn(lock, 'say').mockImplementation((code, ...fields) => {
    if (lost.includes(code)) {
      lost.splice(lost.indexOf(code), 1);
    } else {
      say(code, ...fields);
    }
  });
  return lost;
}

test('a user stays suspended after the next change, also where the lock has told of that in vain', async () => {
  const { lock, userInfo, opensTheDoor } = await meetRobin();
  const store = new LMLockUserInfoPageStore({ userInfo });
  const { popup, press } = openStore(store);
  freezeTime();
  // Also when it is asked once more.
  const lost = lose(lock, [ble.BLE_P_CMD_USER_LIST_RET, ble.BLE_P_CMD_USER_LIST_RET]);
  const suspension = store.suspendOrResume();
  await fastForward(waitUntil(() => popup() !== undefined));
  press('立即暂停');
  await fastForward(suspension);
  await fastForward(store.setUpload(false));
  expect([lost, userInfo.forbidden, opensTheDoor()]).toEqual([[], true, false]);
});

test('a lock that refuses to tell what it has done still takes the next order', async () => {
  const { lock, userInfo } = await meetRobin();
  const store = new LMLockUserInfoPageStore({ userInfo });
  openStore(store);
  freezeTime();
  lose(lock, [ble.BLE_P_CMD_USER_LIST_RET, ble.BLE_P_CMD_USER_LIST_RET]);
  await fastForward(store.setUpload(false));
  const edit = jest.spyOn(managedUsers(), 'sendChangeUserUploadUnlockRecordFromLock');
  lock.faults = { refuse: 'BLE_ERR_BIZ_COMM_FAILED' };
  await fastForward(store.setUpload(false));
  expect([edit.mock.calls.length, userInfo.logDisable]).toEqual([1, false]);
});

test('what a lock never tells holds up no order of the next stay there', async () => {
  const { lock, userInfo } = await meetRobin();
  const store = new LMLockUserInfoPageStore({ userInfo });
  openStore(store);
  const edit = jest.spyOn(managedUsers(), 'sendChangeUserUploadUnlockRecordFromLock');
  freezeTime();
  lock.faults = { lostAnswer: ble.BLE_P_CMD_USER_LIST_RET };
  await fastForward(store.setUpload(false));
  await fastForward(store.setUpload(false));
  expect(edit).toHaveBeenCalledTimes(1);
  managedLock().sendVerifyManageLockPwd(lock.adminPassword ?? '');
  await fastForward(waitUntil(() => managedLock().pendingRead === undefined));
  await fastForward(store.setUpload(false));
  expect(edit).toHaveBeenCalledTimes(2);
});

test('a suspension that the lock has not heard is told as failed, whatever else it then tells of the user', async () => {
  const { lock, userInfo } = await meetRobin();
  const store = new LMLockUserInfoPageStore({ userInfo });
  const { popup, press, toast } = openStore(store);
  freezeTime();
  const suspension = store.suspendOrResume();
  await fastForward(waitUntil(() => popup() !== undefined));
  lock.faults = { silent: true };
  press('立即暂停');
  await fastForward(new Promise((resolve) => setTimeout(resolve, 1000)));
  lock.faults = {};
  storeKey(lock, createLockKey('finger', 'Thumb 2', userInfo.lockUserId));
  await fastForward(suspension);
  expect([userInfo.forbidden, toast()]).toEqual([false, strings('errorMessage.optError')]);
});

test('a name that the lock has not heard is told as failed, although it then tells of an earlier change', async () => {
  const { lock, userInfo } = await meetRobin();
  freezeTime();
  lose(lock, [ble.BLE_P_CMD_USER_EDIT_RET, ble.BLE_P_CMD_USER_LIST_RET]);
  const settings = new LMLockUserInfoPageStore({ userInfo });
  openStore(settings);
  await fastForward(settings.setUpload(false));
  const naming = new LMLockUserChangeNamePageStore({ type: 'user', userInfo });
  const { steps } = openStore(naming);
  lock.faults = { silent: true };
  naming.renameForm.write('Bobby');
  const saving = naming.renameForm.save();
  await fastForward(new Promise((resolve) => setTimeout(resolve, 1000)));
  lock.faults = {};
  await fastForward(saving);
  expect([namesOn(lock)[1], steps]).toEqual(['Robin', []]);
});

test('a deletion that one lock has not heard is not told as done because the next lock lacks the user', async () => {
  const { lock: former, userInfo } = await meetRobin();
  const { press, close } = openScreen(LMLockUserInfoPage, { userInfo });
  former.faults = { silent: true };
  await press('删除用户');
  await press('立即删除');
  close();
  await enterManagementMode(simulated.world, { model: 'Z6R' }, (lock) => {
    lock.users = lock.users.filter(({ id }) => id !== userInfo.lockUserId);
  });
  await waitUntil(() => lateToasts.current !== undefined);
  expect(lateToasts.current?.text).not.toContain('已删除');
});

test('a suspended user is kept out until they may come again, and keeps their name', async () => {
  const { lock, userInfo, opensTheDoor } = await meetRobin();
  const naming = openScreen(LMLockUserChangeNamePage, { type: 'user', userInfo });
  await naming.write('一二三四五六七八');
  await naming.press('完成');
  await naming.leads('goBack');
  naming.close();

  const { press, shows } = openScreen(LMLockUserInfoPage, { userInfo });
  await press('暂停使用');
  await press('立即暂停');
  await shows('恢复使用');
  expect(opensTheDoor()).toBe(false);
  await press('恢复使用');
  await press('立即恢复');
  await shows('暂停使用');
  expect(opensTheDoor()).toBe(true);
  expect(namesOn(lock)).toEqual(['User', '一二三四五六七八', '小美']);
});

test('the screen shows what the lock has, whatever the lock answers', async () => {
  const { lock, userInfo } = await meetRobin();
  const { press, shows } = openScreen(LMLockUserInfoPage, { userInfo });
  const upload = () =>
    screen.getByRole('switch', { name: '上传开锁记录' }).getAttribute('aria-checked');

  lock.faults = { refuse: 'BLE_ERR_BIZ_SAVE_DATA_FAILED' };
  await press('上传开锁记录');
  await shows('修改失败');
  expect(upload()).toBe('true');

  // A late answer to something else sounds as if all were well.
  const manager = managedLock();
  const known = manager.lockUsers;
  lock.faults = { refuse: 'BLE_ERR_BIZ_SAVE_DATA_FAILED' };
  await press('上传开锁记录');
  lock.say(ble.BLE_P_CMD_USER_EDIT_RET, u16(0));
  await waitUntil(() => manager.lockUsers !== known);
  expect([upload(), lock.users[1]?.flags]).toEqual(['true', 0]);
});

test('a change that nobody has waited for stays with the next ones, and shows on the other screens', async () => {
  const { lock, userInfo } = await meetRobin();
  const store = new LMLockUserInfoPageStore({ userInfo });
  const { close } = openStore(store);
  store.setUpload(false);
  close();
  const naming = new LMLockUserChangeNamePageStore({ type: 'user', userInfo });
  openStore(naming);
  const { renameForm } = naming;
  renameForm.write('Bobby');
  const send = jest.spyOn(managedUsers(), 'sendChangeUserNameFromLock');
  // By the keyboard, and by the button.
  const saving = [renameForm.save(), renameForm.save()];
  releasePendingPresses();
  await Promise.all(saving);
  renameForm.write('Robin');
  await renameForm.save();
  expect(send).toHaveBeenCalledTimes(2);
  expect([namesOn(lock), userInfo.logDisable]).toEqual([['User', 'Robin', '小美'], false]);
});

test('a deleted user is gone, and so is their screen, also for somebody who has not waited', async () => {
  const { lock, userInfo, opensTheDoor } = await meetRobin();
  const detail = openScreen(LMLockUserDetailPage, { userInfo });
  const settings = openScreen(LMLockUserInfoPage, { userInfo });
  await settings.press('删除用户');
  await settings.press('立即删除');
  settings.close();
  await detail.leads('goBack');
  expect([namesOn(lock), opensTheDoor()]).toEqual([['User', '小美'], false]);
  expect(managedLock().lockUsers).toHaveLength(2);
});

test('a deletion that still waits at one door does not go out at the next', async () => {
  const { lock: former, userInfo } = await meetRobin();
  const store = new LMLockUserInfoPageStore({ userInfo });
  openStore(store);
  former.faults = { silent: true };
  store.setUpload(false);
  const { press, close } = openScreen(LMLockUserInfoPage, { userInfo });
  await press('删除用户');
  await press('立即删除');
  close();
  const { lock: next } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  await waitUntil(() => lateToasts.current !== undefined);
  expect(namesOn(next)).toEqual(['User', 'Robin', '小美']);
});
