/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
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

async function meet(id: number) {
  const { lock } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  managedUsers().sendUserListFromLock();
  await waitUntil(() => findLockUser(id) !== undefined);
  return { lock, user: findLockUser(id) as LockUserRecord };
}

test('a user gets a password that nobody else has, and opens the door with it', async () => {
  const { lock, user } = await meet(2);
  const { press, shows, leads } = openScreen(LMPwdSetPage, { lockUser: user });
  const type = (digits: string) => {
    for (const digit of digits) {
      fireEvent.click(screen.getByText(digit));
    }
  };
  type('246810246810');
  await shows('已存在相似密码，请重新设置');
  await press('确定');
  type('284071284071');
  await leads('replace', 'authKeyResult', { authType: 7, keyTypeName: '密码' });
  expect(typePassword(lock, '284071')).toBe(true);
  await waitUntil(() => user.pwdEnable);
});

/** Somebody stands before the keypad for a user who has no password yet; time waits for the test. */
async function beforeKeypad() {
  const { lock, user } = await meet(2);
  freezeTime();
  return { lock, user, ...openKeypad(user) };
}

function openKeypad(user: LockUserRecord) {
  const store = new LMPwdSetPageStore({ lockUser: user });
  const typeTwice = (digits: string) => [...digits, ...digits].forEach(store.entry.type);
  return { entry: store.entry, typeTwice, ...openStore(store) };
}

const isSet = ['replace', 'authKeyResult', { authType: 7, keyTypeName: '密码' }];

test('whoever no longer waits for a password types another, which holds', async () => {
  const { lock, entry, typeTwice, steps, toast, close } = await beforeKeypad();
  lock.faults = { lostAnswer: ble.BLE_P_CMD_USER_SET_PASSWORD_RET };
  typeTwice('284071');
  await fastForward(waitUntil(() => lock.findUser(2)?.password === '284071'));
  jest.advanceTimersByTime(3500);
  overlayStack.handleBackKey();
  await new Promise(setImmediate);
  expect([entry.prompt, entry.digits]).toEqual(['请输入开锁密码', '']);

  typeTwice('395182');
  lock.faults = {};
  lock.say(ble.BLE_P_CMD_USER_SET_PASSWORD_RET, u16(0));
  await fastForward(waitUntil(() => steps.length > 0));
  expect([lock.findUser(2)?.password, toast(), steps]).toEqual([
    '395182',
    '“小美刚才的密码”已设置',
    [isSet],
  ]);
  close();
});

test('where the answer is lost, the lock is asked whether there is a password', async () => {
  const { lock, user, typeTwice, steps, close } = await beforeKeypad();
  lock.faults = { lostAnswer: ble.BLE_P_CMD_USER_SET_PASSWORD_RET };
  typeTwice('284071');
  await fastForward(waitUntil(() => steps.length > 0));
  expect(steps).toEqual([isSet]);
  close();

  const detail = new LMLockUserPasswordDetailPageStore({ userInfo: user });
  const opened = openStore(detail);
  lock.faults = { lostAnswer: ble.BLE_P_CMD_USER_DEL_PASSWORD_RET };
  detail.deletePassword();
  opened.press('立即删除');
  await fastForward(waitUntil(() => opened.steps.length > 0));
  expect([opened.steps, user.pwdEnable]).toEqual([[['goBack']], false]);
  opened.close();
});

test('a password that has not reached the lock is not taken for the one before it', async () => {
  const { lock, user, typeTwice, close } = await beforeKeypad();
  typeTwice('284071');
  await fastForward(waitUntil(() => lock.findUser(2)?.password === '284071'));
  expect(user.pwdEnable).toBe(false);
  const again = openKeypad(user);
  jest.spyOn(managedKeys(), 'sendSetUserLockPwd').mockResolvedValue({ data: undefined });
  again.typeTwice('395182');
  await fastForward(waitUntil(() => again.toast() !== undefined));
  expect([user.pwdEnable, again.steps]).toEqual([true, []]);
  again.close();
  close();
});

test('a password is there until the lock has deleted it', async () => {
  const { lock, user } = await meet(1);
  const { press, shows, leads } = openScreen(LMLockUserPasswordDetailPage, { userInfo: user });
  const deleteIt = async () => {
    await press('删除密码');
    await press('立即删除');
  };
  lock.faults = { refuse: 'BLE_ERR_BIZ_SAVE_DATA_FAILED' };
  await deleteIt();
  await shows('删除失败');
  expect(user.pwdEnable).toBe(true);

  await deleteIt();
  await leads('goBack');
  expect(typePassword(lock, '246810')).toBe(false);
  await waitUntil(() => !user.pwdEnable);
});
