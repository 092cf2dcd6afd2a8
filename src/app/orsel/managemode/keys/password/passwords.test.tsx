/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { overlayStack } from '@orsel/framework/overlay/overlayStack';
import { managedKeys } from '@orsel/lockchannel/KeyAuthController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { LockUserRecord } from '@orsel/lockchannel/records/LockUserRecord';
import { managedUsers } from '@orsel/lockchannel/UserController';
import { enterManagementMode } from '@orsel/testing/enterManagementMode';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { openScreen } from '@orsel/testing/openScreen';
import { openStore } from '@orsel/testing/openStore';
import { waitUntil } from '@orsel/testing/waitUntil';
import { u16 } from '@simulator/devices/lock/fields';
import { typePassword } from '@simulator/devices/lock/typePassword';
import { simulatedWorld } from '@simulator/testing';
import { fireEvent, screen } from '@testing-library/react';
import { findLockUser } from '../../users/lockRecords';
import { LMLockUserPasswordDetailPage } from './LMLockUserPasswordDetailPage';
import { LMLockUserPasswordDetailPageStore } from './LMLockUserPasswordDetailPageStore';
import { LMPwdSetPage } from './LMPwdSetPage';
import { LMPwdSetPageStore } from './LMPwdSetPageStore';

const simulated = simulatedWorld();
afterEach(() => jest.useRealTimers());

async function setUpUser(id: number) {
  const { lock } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  managedUsers().sendUserListFromLock();
  await waitUntil(() => findLockUser(id) !== undefined);
  return { lock, user: findLockUser(id) as LockUserRecord };
}

test("rejects another user's password, then sets a new one that unlocks the door", async () => {
  const { lock, user } = await setUpUser(2);
  const { press, waitForText, expectNavigation } = openScreen(LMPwdSetPage, { lockUser: user });
  const typeDigits = (digits: string) => {
    for (const digit of digits) {
      fireEvent.click(screen.getByText(digit));
    }
  };
  typeDigits('246810246810');
  await waitForText('已存在相似密码，请重新设置');
  await press('确定');
  typeDigits('284071284071');
  await expectNavigation('replace', 'authKeyResult', {
    authType: ble.SELECT_AUTH_PWD,
    keyTypeName: '密码',
  });
  expect(typePassword(lock, '284071')).toBe(true);
  await waitUntil(() => user.pwdEnable);
});

/** Opens the keypad for a user without a password. */
async function setUpKeypad() {
  const { lock, user } = await setUpUser(2);
  freezeTime();
  return { lock, user, ...openKeypad(user) };
}

function openKeypad(user: LockUserRecord) {
  const store = new LMPwdSetPageStore({ lockUser: user });
  const typeTwice = (digits: string) => [...digits, ...digits].forEach(store.entry.type);
  return { entry: store.entry, typeTwice, ...openStore(store) };
}

const successNavigation = [
  'replace',
  'authKeyResult',
  { authType: ble.SELECT_AUTH_PWD, keyTypeName: '密码' },
];

test('saves a second password after the user has stopped waiting for the first', async () => {
  const { lock, entry, typeTwice, navigationCalls, toast, unmount } = await setUpKeypad();
  lock.faults = { lostAnswer: ble.BLE_P_CMD_USER_SET_PASSWORD_RET };
  typeTwice('284071');
  await fastForward(waitUntil(() => lock.findUser(2)?.password === '284071'));
  // After three seconds, the user can close the loading indicator.
  jest.advanceTimersByTime(3500);
  overlayStack.handleBackKey();
  await new Promise(setImmediate);
  expect([entry.prompt, entry.digits]).toEqual(['请输入开锁密码', '']);

  typeTwice('395182');
  lock.faults = {};
  // The late answer to the first command
  lock.send(ble.BLE_P_CMD_USER_SET_PASSWORD_RET, u16(0));
  await fastForward(waitUntil(() => navigationCalls.length > 0));
  expect([lock.findUser(2)?.password, toast(), navigationCalls]).toEqual([
    '395182',
    '“小美刚才的密码”已设置',
    [successNavigation],
  ]);
  unmount();
});

test("detects that a password was set or deleted even if the lock's answer is lost", async () => {
  const { lock, user, typeTwice, navigationCalls, unmount } = await setUpKeypad();
  lock.faults = { lostAnswer: ble.BLE_P_CMD_USER_SET_PASSWORD_RET };
  typeTwice('284071');
  await fastForward(waitUntil(() => navigationCalls.length > 0));
  expect(navigationCalls).toEqual([successNavigation]);
  unmount();

  const detail = new LMLockUserPasswordDetailPageStore({ userInfo: user });
  const opened = openStore(detail);
  lock.faults = { lostAnswer: ble.BLE_P_CMD_USER_DEL_PASSWORD_RET };
  detail.deletePassword();
  opened.pressPopupButton('立即删除');
  await fastForward(waitUntil(() => opened.navigationCalls.length > 0));
  expect([opened.navigationCalls, user.pwdEnable]).toEqual([[['goBack']], false]);
  opened.unmount();
});

test("doesn't report a password as changed if the command never reached the lock", async () => {
  const { lock, user, typeTwice, unmount } = await setUpKeypad();
  typeTwice('284071');
  await fastForward(waitUntil(() => lock.findUser(2)?.password === '284071'));
  // The app hasn't read the user's new state yet.
  expect(user.pwdEnable).toBe(false);
  const secondKeypad = openKeypad(user);
  // The second command doesn't reach the lock.
  jest.spyOn(managedKeys(), 'sendSetUserLockPwd').mockResolvedValue({ data: undefined });
  secondKeypad.typeTwice('395182');
  await fastForward(waitUntil(() => secondKeypad.toast() !== undefined));
  expect([user.pwdEnable, secondKeypad.navigationCalls]).toEqual([true, []]);
  // The lock doesn't say which password it has.
  expect(secondKeypad.toast()).toBe('门锁没有回应。新密码可能已生效，请重新设置。');
  secondKeypad.unmount();
  unmount();
});

test('keeps the password if the lock refuses to delete it, and deletes it on retry', async () => {
  const { lock, user } = await setUpUser(1);
  const { press, waitForText, expectNavigation } = openScreen(LMLockUserPasswordDetailPage, {
    userInfo: user,
  });
  const deletePassword = async () => {
    await press('删除密码');
    await press('立即删除');
  };
  lock.faults = { refuse: 'BLE_ERR_BIZ_SAVE_DATA_FAILED' };
  await deletePassword();
  await waitForText('删除失败');
  expect(user.pwdEnable).toBe(true);

  await deletePassword();
  await expectNavigation('goBack');
  expect(typePassword(lock, '246810')).toBe(false);
  await waitUntil(() => !user.pwdEnable);
});
