/** @jest-environment ./src/app/orsel/testing/drawing.cjs */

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

/** A user who has no key yet. */
const NEWCOMER = 2;

async function open(key: typeof finger | typeof card, model = 'Z6R', tricks: LockFaults = {}) {
  const { lock } = await enterManagementMode(simulated.world, { model });
  managedUsers().sendUserListFromLock();
  await waitUntil(() => findLockUser(NEWCOMER) !== undefined);
  lock.faults = tricks;
  const user = findLockUser(NEWCOMER) as LockUserRecord;
  return { lock, ...openScreen(LMAuthKeyPage, { lockUser: user, ...key }) };
}

/** Lets the user and the lock take their time. */
const pass = () => simulated.world.clock.advance(5000);

/** The finger has been put down once more. */
async function feel(times: number) {
  pass();
  await waitFor(() =>
    expect(screen.getByRole('progressbar').getAttribute('aria-valuenow')).toBe(String(times)),
  );
}

const isLearning = (lock: Lock) => waitUntil(() => lock.enrolment !== undefined);

test('the lock leads through a fingerprint, and then opens to it', async () => {
  const { lock, leads } = await open(finger);
  await isLearning(lock);
  for (const times of [1, 2, 3, 4, 5, 6]) {
    await feel(times);
  }
  await leads('replace', 'authKeyResult', finger);
  unlockWithFinger(lock, NEWCOMER);
  expect(lock.isOpen).toBe(true);
});

test.each<LockFaults['refuse']>(['BLE_ERR_BIZ_KEY_NOT_EXISTS', 'BLE_ERR_BIZ_SAVE_DATA_FAILED'])(
  'a lock that lists no keys, but says %s, takes the first one',
  async (refuse) => {
    const { lock } = await open(finger, 'Z6R', { refuse });
    await isLearning(lock);
  },
);

test('a new key can be tried once somebody has read that the management ends, or puts the phone away', async () => {
  const { lock } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  freezeTime();
  const store = new LMAuthKeyResultPageStore();
  const { steps, close } = openStore(store);
  const setInFront = (isInFront: boolean) =>
    runInAction(() => {
      store.isFocused = isInFront;
    });
  jest.advanceTimersByTime(4000);
  expect(store.secondsLeft).toBe(1);
  // Somebody rings.
  setInFront(false);
  jest.advanceTimersByTime(60_000);
  setInFront(true);
  expect([store.secondsLeft, steps, lock.isVerified]).toEqual([5, [], true]);
  simulated.world.phone.appState = 'background';
  await waitUntil(() => !lock.isConnected);
  close();
});

test('a key that the lock has got in the pocket is told on the return', async () => {
  await enterManagementMode(simulated.world, { model: 'Z6R' });
  freezeTime();
  const turn = (state: AppStateStatus) =>
    new Promise((hear) => {
      simulated.world.onEnd(addAppStateListener(hear));
      simulated.world.phone.appState = state;
    });
  await turn('background');
  const store = new LMAuthKeyResultPageStore();
  const { steps, close } = openStore(store);
  // Timers stand still there.
  jest.setSystemTime(Date.now() + 60_000);
  await turn('active');
  jest.advanceTimersByTime(2000);
  expect([store.secondsLeft, steps]).toEqual([3, []]);
  close();
});

test('a card stays where it is while the lock reads it, and then opens', async () => {
  const { lock, shows, leads } = await open(card, 'F8C');
  await shows('请将标准 IC 卡紧贴门外刷卡区');
  await isLearning(lock);
  pass();
  await shows(/请不要将卡片移开/);
  pass();
  await leads('replace', 'authKeyResult', card);
  unlockWithCard(lock, NEWCOMER);
  expect(lock.isOpen).toBe(true);
});

test('without a finger the lock gives up, and tries again when the user wants it', async () => {
  const { lock, shows, press, leads } = await open(finger, 'F8C', { enrolmentResult: 183 });
  await isLearning(lock);
  pass();
  await shows('未检测到指纹');
  lock.faults = { enrolmentResult: 181 };
  await press('重试');
  await isLearning(lock);
  await feel(1);
  await feel(2);
  await shows('该指纹已存在');
  await press('确定');
  await leads('goBack');
});

test('an end without a number counts as well', async () => {
  const { lock, shows } = await open(finger);
  await isLearning(lock);
  lock.say(ble.BLE_P_CMD_KEY_ADD_FINISHED, u16(0), BleErrorCode.BLE_ERR_BIZ_FINGER_FULL);
  await shows('当前门锁的指纹数量已达到上限，无法继续添加。');
});

test('leaving in the middle asks first, and the lock waits no longer', async () => {
  const { lock, press, leads } = await open(finger);
  await isLearning(lock);
  await feel(1);
  await press(strings('common.backTxt'));
  await press('立即退出');
  await leads('goBack');
  await waitUntil(() => lock.enrolment === undefined);
  expect(lock.keys.some(({ userId }) => userId === NEWCOMER)).toBe(false);
});

test('a finger that the lost link has cut short begins anew', async () => {
  const { lock, press, shows } = await open(finger, 'H6R');
  await isLearning(lock);
  await feel(2);
  lock.closeConnection(true);
  const channel = PeripheralBleService.getInstance();
  // As the home of management does below this screen.
  await waitFor(async () => expect(await channel.checkLockConnected()).toBe(false));
  await shows(/连接中断/);
  channel.tcpSocketConnect();
  await waitFor(async () => expect(await channel.checkLockConnected()).toBe(true));
  await press('重试');
  await isLearning(lock);
  await feel(1);
});
