/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { locks } from '@orsel/foundation/constants/locks';
import type { ParamsOf } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { d1Locks } from '@orsel/lockfamilies/SmartLockLocalController';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { openScreen } from '@orsel/testing/openScreen';
import { signInAndLoadCard } from '@orsel/testing/signInAndLoadCard';
import { waitUntil } from '@orsel/testing/waitUntil';
import { faults } from '@simulator/cloud/Faults';
import { simulatedWorld } from '@simulator/testing';
import { screen } from '@testing-library/react';
import { UserListPage } from '../list/UserListPage';
import { AddLockUserPage } from './AddLockUserPage';
import type { D1User } from './d1Users';
import { LockUserInfoPage } from './LockUserInfoPage';

const simulated = simulatedWorld();

/** The lock's owner. */
const userList = [{ uid: 1, phoneNumber: '13800000001', role: 0 }];

async function setUpLock() {
  const { world } = simulated;
  const lock = world.d1Lock({ password: '246810' });
  const account = world.account('13800000001', { nickName: 'Robin' }).addDevices(lock);
  const lockInfo = await signInAndLoadCard(world.signIn(account), lock.cardRow().deviceId);
  return { world, lock, account, lockInfo };
}

test('adds the new user to the list even if the form closes before the response', async () => {
  const { world, lockInfo } = await setUpLock();
  world.account('13800000002', { nickName: 'Leo' });
  const list = openScreen(UserListPage, { lockInfo });
  await list.waitForText(/^我/);
  const form = openScreen(AddLockUserPage, { lockInfo, userList });
  await form.typeText('13800000002');
  await form.press('添加');
  form.unmount();
  await list.waitForText(/Leo/);
});

test("removes a deleted user from the list even if the list can't be reloaded", async () => {
  const { world, lock, lockInfo } = await setUpLock();
  const leo = world.account('13800000002', { nickName: 'Leo' }).addDevices(lock);
  const list = openScreen(UserListPage, { lockInfo });
  await list.press(/Leo/);
  const [, , params] = list.navigationCalls[0] ?? [];
  faults(world).set('GET_LOCK_USER_LIST', { status: 500 });
  const info = openScreen(LockUserInfoPage, params as ParamsOf<'lockUserInfo'>);
  await info.press('删除');
  // Confirms the popup.
  await info.press('删除');
  await info.waitForText('已删除该用户');
  info.unmount();
  expect([leo.hasDevice(lock.serial), screen.queryByText(/Leo/)]).toEqual([false, null]);
});

test('closes the screen of a deleted user even if the loading indicator was dismissed', async () => {
  freezeTime();
  const { world, lock, lockInfo } = await fastForward(setUpLock());
  const { userId: uid, phoneNumber } = world.account('13800000002').addDevices(lock);
  const { press, waitForText, expectNavigation } = openScreen(LockUserInfoPage, {
    lockInfo,
    userInfo: { uid, phoneNumber, role: 2 },
  });
  faults(world).set('UNBIND_LOCK', { delay: 5000 });
  await fastForward(press('删除'));
  await fastForward(press('删除'));
  await fastForward(press(strings('common.dontWaitTxt')));
  await fastForward(waitForText(strings('done.deleted', { name: phoneNumber })));
  await fastForward(expectNavigation('goBack'));
});

test('adds a user to a D1 lock and deletes them again', async () => {
  const { world, lock, account, lockInfo } = await setUpLock();
  const guest = () => world.account('13800000002');

  const form = openScreen(AddLockUserPage, { lockInfo, userList });
  await form.waitForText('中国 (+86)');
  for (const [typed, message] of [
    ['14200000000', '请输入正确的手机号'],
    ['13800000001', '该用户已经授权该设备'],
  ] as const) {
    await form.typeText(typed);
    await form.press('添加');
    await form.waitForText(message);
  }
  await form.press('确定');
  await form.typeText(' 13800000002 ');
  await form.press('添加');
  await waitUntil(() => form.navigationCalls.length > 0);
  const [, route, params] = form.navigationCalls[0] ?? [];
  expect(route).toBe('lockUserInfo');
  form.unmount();
  expect(guest().hasDevice(lock.serial)).toBe(true);

  const { userInfo } = params as { userInfo: D1User };
  const info = openScreen(LockUserInfoPage, { lockInfo, userInfo });
  await info.waitForText('电话：13800000002');
  faults(world).set('UNBIND_LOCK', { code: 7, times: 1 });
  for (const expectResult of [
    () => info.waitForText(strings('errorMessage.ERROR_DELETE_LOCK_ERROR')),
    () => info.expectNavigation('goBack'),
  ]) {
    await info.press('删除');
    await info.press('删除');
    await expectResult();
  }
  expect([guest().hasDevice(lock.serial), account.hasDevice(lock.serial)]).toEqual([false, true]);
});

test.each([
  // Name, whether the signed-in user is the owner, role of the shown user
  ['the signed-in user is a guest', false, locks.DEVICE_ROLE.NORMAL],
  ['the shown user is the owner', true, locks.DEVICE_ROLE.MASTER],
])('hides the delete button if %s', async (_, master, role) => {
  const { lockInfo } = await setUpLock();
  Object.assign(lockInfo, { master });
  const userInfo = { uid: 7, phoneNumber: '13800000002', role };
  const { waitForText } = openScreen(LockUserInfoPage, { lockInfo, userInfo });
  await waitForText('电话：13800000002');
  expect(screen.queryByRole('button', { name: '删除' })).toBeNull();
});

test('adds and deletes a user even if the responses time out', async () => {
  freezeTime();
  const { world, lock, lockInfo } = await fastForward(setUpLock());
  // The cloud adds the user, but the request times out. The app then finds the user in the lock's list.
  faults(world).set('SAVE_LOCK_USER_AUTH_INFO', { delay: 9500 });
  const form = openScreen(AddLockUserPage, { lockInfo, userList });
  await fastForward(form.typeText('13800000002'));
  await fastForward(form.press('添加'));
  await fastForward(waitUntil(() => form.navigationCalls.length > 0));
  const [, , params] = form.navigationCalls[0] ?? [];
  form.unmount();

  faults(world).set('UNBIND_LOCK', { delay: 9500 });
  const info = openScreen(LockUserInfoPage, params as ParamsOf<'lockUserInfo'>);
  await fastForward(info.press('删除'));
  await fastForward(info.press('删除'));
  await fastForward(info.expectNavigation('goBack'));
  expect(world.account('13800000002').hasDevice(lock.serial)).toBe(false);
});

test('deletes a user who was deleted and added again, even if the first response is still pending', async () => {
  freezeTime();
  const { world, lock, lockInfo } = await fastForward(setUpLock());
  const leo = world.account('13800000002').addDevices(lock);
  const { lockSn } = lockInfo;
  faults(world).set('UNBIND_LOCK', { delay: 5000, times: 1 });
  const first = d1Locks().unbindLock(lockSn, leo.userId);
  await fastForward(waitUntil(() => !leo.hasDevice(lock.serial)));
  const addition = d1Locks().addLockUser(leo.phoneNumber, leo.countryCode, lockSn);
  const second = d1Locks().unbindLock(lockSn, leo.userId);
  await fastForward(Promise.all([first, addition, second]));
  expect(leo.hasDevice(lock.serial)).toBe(false);
});
