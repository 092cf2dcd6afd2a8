/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */

import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import { strings } from '@orsel/i18n/strings';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import type { LockUserRecord } from '@orsel/lockchannel/records/LockUserRecord';
import { managedUsers } from '@orsel/lockchannel/UserController';
import { enterManagementMode } from '@orsel/testing/enterManagementMode';
import { freezeTime } from '@orsel/testing/fakeTime';
import { openScreen } from '@orsel/testing/openScreen';
import { openStore } from '@orsel/testing/openStore';
import { waitUntil } from '@orsel/testing/waitUntil';
import { addAppStateListener } from '@platform/appState';
import type { AppStateStatus } from '@platform/appState.types';
import { unlockWithCard, unlockWithFinger } from '@simulator/devices/lock/atDoor';
import { u16 } from '@simulator/devices/lock/fields';
import type { Lock } from '@simulator/devices/lock/Lock';
import type { LockFaults } from '@simulator/devices/lock/LockFaults';
import { simulatedWorld } from '@simulator/testing';
import { screen, waitFor } from '@testing-library/react';
import { runInAction } from 'mobx';
import { addableCardTypes } from '../../addableKeyTypes';
import { findLockUser } from '../../users/lockRecords';
import { LMAuthKeyPage } from './LMAuthKeyPage';
import { LMAuthKeyResultPageStore } from './LMAuthKeyResultPageStore';

const simulated = simulatedWorld();
afterEach(() => jest.useRealTimers());
const finger = { authType: ble.SELECT_AUTH_FINGER, keyTypeName: '指纹' };
const card = {
  authType: addableCardTypes.ICCard.authType,
  keyTypeName: addableCardTypes.ICCard.name,
};

/** ID of a user without keys. */
const USER_ID = 2;

async function openPage(
  key: typeof finger | typeof card,
  model = 'Z6R',
  lockFaults: LockFaults = {},
) {
  const { lock } = await enterManagementMode(simulated.world, { model });
  managedUsers().sendUserListFromLock();
  await waitUntil(() => findLockUser(USER_ID) !== undefined);
  lock.faults = lockFaults;
  const user = findLockUser(USER_ID) as LockUserRecord;
  return { lock, ...openScreen(LMAuthKeyPage, { lockUser: user, ...key }) };
}

/** Advances the simulated clock, so that the user and the lock take their next step. */
const advanceTime = () => simulated.world.clock.advance(5000);

async function waitForTouches(times: number) {
  advanceTime();
  await waitFor(() =>
    expect(screen.getByRole('progressbar').getAttribute('aria-valuenow')).toBe(String(times)),
  );
}

const waitForEnrolment = (lock: Lock) => waitUntil(() => lock.enrolment !== undefined);

test('adds a fingerprint in six touches, then unlocks the door with it', async () => {
  const { lock, expectNavigation } = await openPage(finger);
  await waitForEnrolment(lock);
  for (const times of [1, 2, 3, 4, 5, 6]) {
    await waitForTouches(times);
  }
  await expectNavigation('replace', 'authKeyResult', finger);
  unlockWithFinger(lock, USER_ID);
  expect(lock.isOpen).toBe(true);
});

test.each<LockFaults['refuse']>(['BLE_ERR_BIZ_KEY_NOT_EXISTS', 'BLE_ERR_BIZ_SAVE_DATA_FAILED'])(
  'adds the first key if the lock answers %s instead of an empty list',
  async (refuse) => {
    const { lock } = await openPage(finger, 'Z6R', { refuse });
    await waitForEnrolment(lock);
  },
);

test('restarts the countdown when the result screen is focused again, and ends management mode in the background', async () => {
  const { lock } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  freezeTime();
  const store = new LMAuthKeyResultPageStore();
  const { navigationCalls, unmount } = openStore(store);
  const setFocused = (isFocused: boolean) =>
    runInAction(() => {
      store.isFocused = isFocused;
    });
  jest.advanceTimersByTime(4000);
  expect(store.secondsLeft).toBe(1);
  setFocused(false);
  jest.advanceTimersByTime(60_000);
  setFocused(true);
  expect([store.secondsLeft, navigationCalls, lock.isVerified]).toEqual([5, [], true]);
  simulated.world.phone.appState = 'background';
  await waitUntil(() => !lock.isConnected);
  unmount();
});

test('starts the countdown when the user returns to the app, if the result screen opened in the background', async () => {
  await enterManagementMode(simulated.world, { model: 'Z6R' });
  freezeTime();
  const setAppState = (state: AppStateStatus) =>
    new Promise((resolve) => {
      simulated.world.onEnd(addAppStateListener(resolve));
      simulated.world.phone.appState = state;
    });
  await setAppState('background');
  const store = new LMAuthKeyResultPageStore();
  const { navigationCalls, unmount } = openStore(store);
  // Timers don't run in the background.
  jest.setSystemTime(Date.now() + 60_000);
  await setAppState('active');
  jest.advanceTimersByTime(2000);
  expect([store.secondsLeft, navigationCalls]).toEqual([3, []]);
  unmount();
});

test('asks the user to hold the card still, then unlocks the door with it', async () => {
  const { lock, waitForText, expectNavigation } = await openPage(card, 'F8C');
  await waitForText('请将标准 IC 卡紧贴门外刷卡区');
  await waitForEnrolment(lock);
  advanceTime();
  await waitForText(/请不要将卡片移开/);
  advanceTime();
  await expectNavigation('replace', 'authKeyResult', card);
  unlockWithCard(lock, USER_ID);
  expect(lock.isOpen).toBe(true);
});

test('offers a retry if the lock detects no finger', async () => {
  const { lock, waitForText, press, expectNavigation } = await openPage(finger, 'F8C', {
    enrolmentResult: BleErrorCode.BLE_ERR_BIZ_NO_KEY_OR_FINGER_FOUND,
  });
  await waitForEnrolment(lock);
  advanceTime();
  await waitForText('未检测到指纹');
  lock.faults = { enrolmentResult: BleErrorCode.BLE_ERR_BIZ_KEY_ALREADY_EXISTS };
  await press('重试');
  await waitForEnrolment(lock);
  await waitForTouches(1);
  await waitForTouches(2);
  await waitForText('该指纹已存在');
  await press('确定');
  await expectNavigation('goBack');
});

test('accepts a result with the task ID 0, which some locks send', async () => {
  const { lock, waitForText } = await openPage(finger);
  await waitForEnrolment(lock);
  lock.send(ble.BLE_P_CMD_KEY_ADD_FINISHED, u16(0), BleErrorCode.BLE_ERR_BIZ_FINGER_FULL);
  await waitForText('当前门锁的指纹数量已达到上限，无法继续添加。');
});

test('asks for confirmation before leaving, then cancels the task on the lock', async () => {
  const { lock, press, expectNavigation } = await openPage(finger);
  await waitForEnrolment(lock);
  await waitForTouches(1);
  await press(strings('common.backTxt'));
  await press('立即退出');
  await expectNavigation('goBack');
  await waitUntil(() => lock.enrolment === undefined);
  expect(lock.keys.some(({ userId }) => userId === USER_ID)).toBe(false);
});

test('starts the fingerprint again after the connection was lost', async () => {
  const { lock, press, waitForText } = await openPage(finger, 'H6R');
  await waitForEnrolment(lock);
  await waitForTouches(2);
  lock.closeConnection(true);
  const channel = PeripheralBleService.getInstance();
  // In the app, the home screen of management mode checks the connection and reconnects.
  await waitFor(async () => expect(await channel.checkLockConnected()).toBe(false));
  await waitForText(/连接中断/);
  channel.tcpSocketConnect();
  await waitFor(async () => expect(await channel.checkLockConnected()).toBe(true));
  await press('重试');
  await waitForEnrolment(lock);
  await waitForTouches(1);
});
