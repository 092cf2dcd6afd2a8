/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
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
import { createLockKey, newKeyId } from '@simulator/devices/lock/usersAndKeys';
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

/** Returns the app's record of Robin, and a function that tries Robin's fingerprint on the lock. */
async function setUpRobin() {
  const { lock } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  const manager = managedLock();
  managedUsers().sendUserListFromLock();
  await waitUntil(() => manager.lockUsers !== undefined);
  const userInfo = manager.lockUsers?.[1] as LockUserRecord;
  const canUnlock = () => {
    lock.isOpen = false;
    unlockWithFinger(lock, 1);
    return lock.isOpen;
  };
  return { lock, userInfo, canUnlock };
}

test('validates the name of a new user, then continues with their first key', async () => {
  const { lock } = await setUpRobin();
  const { typeText, press, waitForText, expectNavigation, navigationCalls } = openScreen(
    LMAddLockUserPage,
    {
      nextAction: ble.ADD_LOCK_USER_NEXT_ACTION_AUTH_KEY,
      authType: ble.SELECT_AUTH_FINGER,
    },
  );
  expect(screen.getByRole('textbox')).toHaveProperty('value', '用户01');
  for (const [name, error] of [
    ['', '请输入正确的用户名'],
    // Chinese characters count as two.
    ['一二三四五六七八9', '用户名不超过16个字符'],
    ['👋', '用户名中存在不合法字符'],
  ] as const) {
    await typeText(name);
    await press('下一步');
    await waitForText(error);
  }
  await typeText('小美');
  await press('下一步');
  await waitForText('该名称已存在，请重新设置');
  await press('确定');
  expect(navigationCalls).toEqual([]);

  await typeText('一二三四五六七八');
  await press('下一步');
  await expectNavigation('replace', 'authKey', {
    authType: ble.SELECT_AUTH_FINGER,
    keyTypeName: '指纹',
    lockUser: expect.objectContaining({ lockUserId: 3 }),
  });
  expect(namesOn(lock)).toContain('一二三四五六七八');
});

test('continues with the new user even if the answer is lost', async () => {
  const { lock } = await setUpRobin();
  freezeTime();
  lock.faults = { lostAnswer: ble.BLE_P_CMD_USER_CREATE_RET };
  const onCreated = jest.fn();
  // Any store of management mode is suitable.
  const store = new LMLockUserInfoPageStore({ userInfo: new LockUserRecord() });
  const { unmount } = openStore(store);
  const user = new NewUser(store, onCreated);
  // Submits with the keyboard and the button at the same time.
  user.create();
  user.create();
  await fastForward(waitUntil(() => onCreated.mock.calls.length > 0));
  expect([onCreated.mock.calls, namesOn(lock)]).toEqual([
    [[findLockUser(3)]],
    ['User', 'Robin', '小美', '用户01'],
  ]);
  unmount();
});

test('reports a change as saved if the answer is lost but the lock has the new value', async () => {
  const { lock, userInfo } = await setUpRobin();
  freezeTime();
  lock.faults = { lostAnswer: ble.BLE_P_CMD_USER_EDIT_RET };
  const renameStore = new LMLockUserChangeNamePageStore({ type: 'user', userInfo });
  const { navigationCalls, toast } = openStore(renameStore);
  renameStore.renameForm.changeText('Bobby');
  await fastForward(renameStore.renameForm.save());
  expect([namesOn(lock)[1], navigationCalls, toast()]).toEqual(['Bobby', [['goBack']], undefined]);
});

/** Drops one answer for each entry of `codes`. Returns the codes whose answers haven't been dropped yet. */
function dropAnswers(lock: Lock, codes: number[]) {
  const send = lock.send.bind(lock);
  jest.spyOn(lock, 'send').mockImplementation((code, ...fields) => {
    if (codes.includes(code)) {
      codes.splice(codes.indexOf(code), 1);
    } else {
      send(code, ...fields);
    }
  });
  return codes;
}

test("keeps a user suspended after the next change, even if the app couldn't read the users in between", async () => {
  const { lock, userInfo, canUnlock } = await setUpRobin();
  const store = new LMLockUserInfoPageStore({ userInfo });
  const { popup, pressPopupButton } = openStore(store);
  freezeTime();
  // The second request for the list fails too.
  const remainingCodes = dropAnswers(lock, [
    ble.BLE_P_CMD_USER_LIST_RET,
    ble.BLE_P_CMD_USER_LIST_RET,
  ]);
  const suspension = store.suspendOrResume();
  await fastForward(waitUntil(() => popup() !== undefined));
  pressPopupButton('立即暂停');
  await fastForward(suspension);
  await fastForward(store.setLogUpload(false));
  expect([remainingCodes, userInfo.forbidden, canUnlock()]).toEqual([[], true, false]);
});

test('sends the next command even if the lock refuses to list its users', async () => {
  const { lock, userInfo } = await setUpRobin();
  const store = new LMLockUserInfoPageStore({ userInfo });
  openStore(store);
  freezeTime();
  dropAnswers(lock, [ble.BLE_P_CMD_USER_LIST_RET, ble.BLE_P_CMD_USER_LIST_RET]);
  await fastForward(store.setLogUpload(false));
  const edit = jest.spyOn(managedUsers(), 'sendChangeUserUploadUnlockRecordFromLock');
  // Refuses only the next command: the request for the list, which the app repeats before the change.
  lock.faults = { refuse: 'BLE_ERR_BIZ_COMM_FAILED' };
  await fastForward(store.setLogUpload(false));
  // Despite its name, `logDisable` is true if the lock uploads the log.
  expect([edit.mock.calls.length, userInfo.logDisable]).toEqual([1, false]);
});

test("sends no further change until the next session if the lock doesn't list its users", async () => {
  const { lock, userInfo } = await setUpRobin();
  const store = new LMLockUserInfoPageStore({ userInfo });
  openStore(store);
  const edit = jest.spyOn(managedUsers(), 'sendChangeUserUploadUnlockRecordFromLock');
  freezeTime();
  lock.faults = { lostAnswer: ble.BLE_P_CMD_USER_LIST_RET };
  await fastForward(store.setLogUpload(false));
  // Not sent, because the app doesn't know the lock's current data.
  await fastForward(store.setLogUpload(false));
  expect(edit).toHaveBeenCalledTimes(1);
  // Starts the next session.
  managedLock().sendVerifyManageLockPwd(lock.adminPassword ?? '');
  await fastForward(waitUntil(() => managedLock().refreshToRetry === undefined));
  await fastForward(store.setLogUpload(false));
  expect(edit).toHaveBeenCalledTimes(2);
});

test('reports a suspension as failed if the lock never received it, even if the user gets a new key meanwhile', async () => {
  const { lock, userInfo } = await setUpRobin();
  const store = new LMLockUserInfoPageStore({ userInfo });
  const { popup, pressPopupButton, toast } = openStore(store);
  freezeTime();
  const suspension = store.suspendOrResume();
  await fastForward(waitUntil(() => popup() !== undefined));
  lock.faults = { silent: true };
  pressPopupButton('立即暂停');
  await fastForward(new Promise((resolve) => setTimeout(resolve, 1000)));
  lock.faults = {};
  storeKey(lock, createLockKey(newKeyId('finger'), 'Thumb 2', userInfo.lockUserId));
  await fastForward(suspension);
  expect([userInfo.forbidden, toast()]).toEqual([false, strings('errorMessage.optError')]);
});

test("doesn't take an earlier change of the user for a successful rename", async () => {
  const { lock, userInfo } = await setUpRobin();
  freezeTime();
  dropAnswers(lock, [ble.BLE_P_CMD_USER_EDIT_RET, ble.BLE_P_CMD_USER_LIST_RET]);
  const settings = new LMLockUserInfoPageStore({ userInfo });
  openStore(settings);
  await fastForward(settings.setLogUpload(false));
  const renameStore = new LMLockUserChangeNamePageStore({ type: 'user', userInfo });
  const { navigationCalls } = openStore(renameStore);
  lock.faults = { silent: true };
  renameStore.renameForm.changeText('Bobby');
  const saving = renameStore.renameForm.save();
  await fastForward(new Promise((resolve) => setTimeout(resolve, 1000)));
  lock.faults = {};
  await fastForward(saving);
  expect([namesOn(lock)[1], navigationCalls]).toEqual(['Robin', []]);
});

test("doesn't report a lost deletion as successful after a switch to a lock without this user", async () => {
  const { lock: firstLock, userInfo } = await setUpRobin();
  const { press, unmount } = openScreen(LMLockUserInfoPage, { userInfo });
  firstLock.faults = { silent: true };
  await press('删除用户');
  await press('立即删除');
  unmount();
  await enterManagementMode(simulated.world, { model: 'Z6R' }, (lock) => {
    lock.users = lock.users.filter(({ id }) => id !== userInfo.lockUserId);
  });
  await waitUntil(() => lateToasts.current !== undefined);
  expect(lateToasts.current?.text).not.toContain('已删除');
});

test('suspends and resumes a user, who keeps their name', async () => {
  const { lock, userInfo, canUnlock } = await setUpRobin();
  const renamePage = openScreen(LMLockUserChangeNamePage, { type: 'user', userInfo });
  await renamePage.typeText('一二三四五六七八');
  await renamePage.press('完成');
  await renamePage.expectNavigation('goBack');
  renamePage.unmount();

  const { press, waitForText } = openScreen(LMLockUserInfoPage, { userInfo });
  await press('暂停使用');
  await press('立即暂停');
  await waitForText('恢复使用');
  expect(canUnlock()).toBe(false);
  await press('恢复使用');
  await press('立即恢复');
  await waitForText('暂停使用');
  expect(canUnlock()).toBe(true);
  expect(namesOn(lock)).toEqual(['User', '一二三四五六七八', '小美']);
});

test('shows the value on the lock, whatever the lock answers', async () => {
  const { lock, userInfo } = await setUpRobin();
  const { press, waitForText } = openScreen(LMLockUserInfoPage, { userInfo });
  const uploadState = () =>
    screen.getByRole('switch', { name: '上传开锁记录' }).getAttribute('aria-checked');

  lock.faults = { refuse: 'BLE_ERR_BIZ_SAVE_DATA_FAILED' };
  await press('上传开锁记录');
  await waitForText('修改失败');
  expect(uploadState()).toBe('true');

  // A late answer to another command looks like a success.
  const manager = managedLock();
  const usersBefore = manager.lockUsers;
  lock.faults = { refuse: 'BLE_ERR_BIZ_SAVE_DATA_FAILED' };
  await press('上传开锁记录');
  lock.send(ble.BLE_P_CMD_USER_EDIT_RET, u16(0));
  await waitUntil(() => manager.lockUsers !== usersBefore);
  // 0: the lock still uploads the log.
  expect([uploadState(), lock.users[1]?.flags]).toEqual(['true', 0]);
});

test('keeps a change after the user has left, and shows it on other screens', async () => {
  const { lock, userInfo } = await setUpRobin();
  const store = new LMLockUserInfoPageStore({ userInfo });
  const { unmount } = openStore(store);
  store.setLogUpload(false);
  unmount();
  const renameStore = new LMLockUserChangeNamePageStore({ type: 'user', userInfo });
  openStore(renameStore);
  const { renameForm } = renameStore;
  renameForm.changeText('Bobby');
  const send = jest.spyOn(managedUsers(), 'sendChangeUserNameFromLock');
  // Submits with the keyboard and the button at the same time.
  const saving = [renameForm.save(), renameForm.save()];
  // The user stops waiting. The form then accepts another name.
  releasePendingPresses();
  await Promise.all(saving);
  renameForm.changeText('Robin');
  await renameForm.save();
  expect(send).toHaveBeenCalledTimes(2);
  expect([namesOn(lock), userInfo.logDisable]).toEqual([['User', 'Robin', '小美'], false]);
});

test("closes a deleted user's details even if the settings screen closed before the lock answered", async () => {
  const { lock, userInfo, canUnlock } = await setUpRobin();
  const detail = openScreen(LMLockUserDetailPage, { userInfo });
  const settings = openScreen(LMLockUserInfoPage, { userInfo });
  await settings.press('删除用户');
  await settings.press('立即删除');
  settings.unmount();
  await detail.expectNavigation('goBack');
  expect([namesOn(lock), canUnlock()]).toEqual([['User', '小美'], false]);
  expect(managedLock().lockUsers).toHaveLength(2);
});

test("doesn't send a queued deletion to the next lock", async () => {
  const { lock: firstLock, userInfo } = await setUpRobin();
  const store = new LMLockUserInfoPageStore({ userInfo });
  openStore(store);
  firstLock.faults = { silent: true };
  store.setLogUpload(false);
  const { press, unmount } = openScreen(LMLockUserInfoPage, { userInfo });
  await press('删除用户');
  await press('立即删除');
  unmount();
  const { lock: next } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  await waitUntil(() => lateToasts.current !== undefined);
  expect(namesOn(next)).toEqual(['User', 'Robin', '小美']);
});
