/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { settings } from '@orsel/foundation/settings';
import { overlayStack } from '@orsel/framework/overlay/overlayStack';
import { strings } from '@orsel/i18n/strings';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import { enterManagementMode } from '@orsel/testing/enterManagementMode';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { openScreen } from '@orsel/testing/openScreen';
import { openStore } from '@orsel/testing/openStore';
import { waitUntil } from '@orsel/testing/waitUntil';
import { simulatedWorld } from '@simulator/testing';
import { screen, waitFor, within } from '@testing-library/react';
import { LMLockSoundSettingPage } from './LMLockSoundSettingPage';
import { LMLockSoundSettingPageStore } from './LMLockSoundSettingPageStore';
import { LMSetAdminPwdPageStore } from './LMSetAdminPwdPageStore';
import { LMSettingLockOpenPage } from './LMSettingLockOpenPage';
import { LMSettingLockOpenPageStore } from './LMSettingLockOpenPageStore';

const simulated = simulatedWorld();
const NO_ANSWER = '门锁没有回应。新密码可能已生效，请重新设置。';
afterEach(() => jest.useRealTimers());

/** Waits until the switch has this state and no pending change. */
const waitForSwitch = (name: string, isOn: boolean) =>
  waitFor(() => {
    const row = screen.getByRole('switch', { name });
    expect(row.getAttribute('aria-checked')).toBe(String(isOn));
    expect(within(row).queryByRole('progressbar')).toBeNull();
  });

test('shows the value on the lock, even after the lock has refused a change', async () => {
  const { lock } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  const { press } = openScreen(LMLockSoundSettingPage, {});
  await press('开锁提示音');
  await waitForSwitch('开锁提示音', false);
  expect(lock.settings.sound).toBe(false);

  lock.faults = { refuse: 'BLE_ERR_BIZ_SAVE_DATA_FAILED' };
  await press('开锁提示音');
  // The fault is cleared when the lock refuses the command.
  await waitUntil(() => !lock.faults.refuse);
  await waitForSwitch('开锁提示音', false);
});

test('updates the setting if the lock confirms the change after the user has left', async () => {
  await enterManagementMode(simulated.world, { model: 'Z6R' });
  const store = new LMLockSoundSettingPageStore();
  const { unmount } = openStore(store);
  store.sound.request(false);
  unmount();
  await waitUntil(() => managedLock().lockInfo?.openSound === false);
});

test('restores the old value if the user toggles a switch twice and leaves', async () => {
  const { lock } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  const store = new LMLockSoundSettingPageStore();
  const { unmount } = openStore(store);
  const send = jest.spyOn(lock, 'send');
  store.sound.request(false);
  store.sound.request(true);
  unmount();
  await waitUntil(
    () => send.mock.calls.filter(([code]) => code === ble.BLE_P_CMD_SET_PARAM_RET).length === 2,
  );
  expect(lock.settings.sound).toBe(true);
});

test("doesn't send a queued change to the next lock", async () => {
  const { lock: firstLock } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  const store = new LMLockSoundSettingPageStore();
  const { unmount } = openStore(store);
  firstLock.faults = { silent: true };
  const firstChange = store.volume.request(1);
  store.volume.request(3);
  unmount();
  firstLock.closeConnection();
  const { lock } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  await firstChange;
  // The second lock keeps its initial volume.
  expect(lock.volume).toBe(2);
});

test('changes the volume even if the answer is lost', async () => {
  const { lock } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  const store = new LMLockSoundSettingPageStore();
  const { toast } = openStore(store);
  await store.volume.request(3);
  expect([lock.volume, store.volume.value]).toEqual([3, 3]);

  freezeTime();
  lock.faults = { lostAnswer: ble.BLE_P_CMD_SET_PARAM_RET };
  await fastForward(store.volume.request(1));
  expect([lock.volume, store.volume.value, store.volume.hasFailed]).toEqual([1, 1, false]);
  expect(toast()).toBeUndefined();
});

test("shows a failure at once if the command can't be sent", async () => {
  await enterManagementMode(simulated.world, { model: 'H6R' });
  const store = new LMLockSoundSettingPageStore();
  openStore(store);
  // Closes the connection, but stays in the lock's hotspot.
  await PeripheralBleService.getInstance().tcpSocketDisconnect(false);
  freezeTime();
  const start = Date.now();
  await fastForward(store.volume.request(1));
  expect(store.volume.hasFailed).toBe(true);
  expect(Date.now() - start).toBeLessThan(5000);
});

test("doesn't allow turning off the last usable unlock mode", async () => {
  const { lock } = await enterManagementMode(simulated.world, { model: 'H6R' });
  const { press, waitForText } = openScreen(LMSettingLockOpenPage, {});
  // Changes two modes at once. Each command contains all modes, so the second command must include the first
  // change.
  await press('密码开锁');
  await press('刷卡开锁');
  await waitForSwitch('刷卡开锁', false);
  // 0b01010: fingerprint and Bluetooth. The lock reports Bluetooth as on, but can't be unlocked with it.
  expect(lock.unlockModes).toBe(0b01010);
  await press('指纹开锁');
  await waitForText('请保留一种开锁方式');
  expect(lock.unlockModes).toBe(0b01010);
});

test('turns off two unlock modes even if the user leaves at once', async () => {
  const { lock } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  const store = new LMSettingLockOpenPageStore();
  const { unmount } = openStore(store);
  const [card, finger] = [0b00100, 0b00010];
  const otherModes = lock.unlockModes & ~card & ~finger;
  store.modes.cardEnable.request(false);
  store.modes.fingerEnable.request(false);
  unmount();
  await waitUntil(() => (lock.unlockModes & finger) === 0);
  expect(lock.unlockModes).toBe(otherModes);
});

test('sets the management password on retry after the lock has refused it', async () => {
  const { lock } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  const store = new LMSetAdminPwdPageStore();
  const { popup, pressPopupButton, navigationCalls, unmount } = openStore(store);
  const submitPassword = async (title: string) => {
    // The new password, typed twice.
    [...'704815704815'].forEach(store.entry.type);
    await waitUntil(() => popup()?.content === title);
  };
  lock.faults = { refuse: 'BLE_ERR_BIZ_SAVE_DATA_FAILED' };
  await submitPassword('管理密码设置失败');
  pressPopupButton('重试');
  await submitPassword('管理密码已生效');
  pressPopupButton('确定');
  expect([lock.adminPassword, navigationCalls]).toEqual(['704815', [['goBack']]]);
  unmount();
});

test('refuses the password of new locks as the management password', async () => {
  await enterManagementMode(simulated.world, { model: 'Z6R' });
  const store = new LMSetAdminPwdPageStore();
  const { popup, pressPopupButton, unmount } = openStore(store);
  [...settings.initialAdminPassword].forEach(store.entry.type);
  expect(popup()?.content).toBe('这是所有新门锁的初始密码，请设置其他密码。');
  pressPopupButton('确定');
  expect([store.entry.digits, store.entry.prompt]).toEqual(['', '请输入管理密码']);
  unmount();
});

test.each([
  ['waits', NO_ANSWER],
  ['has stopped waiting', strings('done.earlier', { end: NO_ANSWER })],
])(
  "says that the lock hasn't confirmed the management password if the user %s",
  async (state, message) => {
    const { lock } = await enterManagementMode(simulated.world, { model: 'Z6R' });
    freezeTime();
    const store = new LMSetAdminPwdPageStore();
    const { popup, toast, unmount } = openStore(store);
    // The next command doesn't reach the lock.
    jest.spyOn(lock, 'enqueue').mockImplementationOnce(() => undefined);
    [...'704815704815'].forEach(store.entry.type);
    if (state !== 'waits') {
      // After three seconds, the user can close the loading indicator.
      await jest.advanceTimersByTimeAsync(3500);
      overlayStack.handleBackKey();
    }
    await fastForward(waitUntil(() => (popup()?.content ?? toast()) !== undefined));
    expect([popup(), toast()]).toEqual([undefined, message]);
    unmount();
  },
);
