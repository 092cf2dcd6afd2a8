/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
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
afterEach(() => jest.useRealTimers());

/** Waits until the user sees that the lock has it so, and that nothing is on its way. */
const shownAs = (name: string, isOn: boolean) =>
  waitFor(() => {
    const row = screen.getByRole('switch', { name });
    expect(row.getAttribute('aria-checked')).toBe(String(isOn));
    expect(within(row).queryByRole('progressbar')).toBeNull();
  });

test('a setting shows what the lock has, also after it has refused', async () => {
  const { lock } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  const { press } = openScreen(LMLockSoundSettingPage, {});
  await press('开锁提示音');
  await shownAs('开锁提示音', false);
  expect(lock.settings.sound).toBe(false);

  lock.faults = { refuse: 'BLE_ERR_BIZ_SAVE_DATA_FAILED' };
  await press('开锁提示音');
  await waitUntil(() => !lock.faults.refuse);
  await shownAs('开锁提示音', false);
});

test('a change that the user has not waited for is known all the same', async () => {
  await enterManagementMode(simulated.world, { model: 'Z6R' });
  const store = new LMLockSoundSettingPageStore();
  const { close } = openStore(store);
  store.sound.request(false);
  close();
  await waitUntil(() => managedLock().lockInfo?.openSound === false);
});

test('whoever thinks again and leaves finds it as it was', async () => {
  const { lock } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  const store = new LMLockSoundSettingPageStore();
  const { close } = openStore(store);
  const say = jest.spyOn(lock, 'say');
  store.sound.request(false);
  store.sound.request(true);
  close();
  await waitUntil(
    () => say.mock.calls.filter(([code]) => code === ble.BLE_P_CMD_SET_PARAM_RET).length === 2,
  );
  expect(lock.settings.sound).toBe(true);
});

test('what was still wanted at one door does not reach the next', async () => {
  const { lock: former } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  const store = new LMLockSoundSettingPageStore();
  const { close } = openStore(store);
  former.faults = { silent: true };
  const wishes = store.volume.request(1);
  store.volume.request(3);
  close();
  former.closeConnection();
  const { lock } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  await wishes;
  expect(lock.volume).toBe(2);
});

test('the volume goes to the lock, also where the answer is lost', async () => {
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

test('what has not even gone out is told as failed at once', async () => {
  await enterManagementMode(simulated.world, { model: 'H6R' });
  const store = new LMLockSoundSettingPageStore();
  openStore(store);
  await PeripheralBleService.getInstance().tcpSocketDisconnect(false);
  freezeTime();
  const start = Date.now();
  await fastForward(store.volume.request(1));
  expect(store.volume.hasFailed).toBe(true);
  expect(Date.now() - start).toBeLessThan(5000);
});

test('no switch locks everybody out', async () => {
  const { lock } = await enterManagementMode(simulated.world, { model: 'H6R' });
  const { press, shows } = openScreen(LMSettingLockOpenPage, {});
  // Both at once: the lock gets all of them with each.
  await press('密码开锁');
  await press('刷卡开锁');
  await shownAs('刷卡开锁', false);
  // This lock doesn't open to phones, whatever it says.
  expect(lock.unlockModes).toBe(0b01010);
  await press('指纹开锁');
  await shows('请保留一种开锁方式');
  expect(lock.unlockModes).toBe(0b01010);
});

test('of two ways to open the door, both stay off for who leaves at once', async () => {
  const { lock } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  const store = new LMSettingLockOpenPageStore();
  const { close } = openStore(store);
  const [card, finger] = [0b00100, 0b00010];
  const others = lock.unlockModes & ~card & ~finger;
  store.modes.cardEnable.request(false);
  store.modes.fingerEnable.request(false);
  close();
  await waitUntil(() => (lock.unlockModes & finger) === 0);
  expect(lock.unlockModes).toBe(others);
});

test('a management password that the lock has refused can be typed again', async () => {
  const { lock } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  const store = new LMSetAdminPwdPageStore();
  const { popup, press, steps, close } = openStore(store);
  const type = async (title: string) => {
    [...'704815704815'].forEach(store.entry.type);
    await waitUntil(() => popup()?.content === title);
  };
  lock.faults = { refuse: 'BLE_ERR_BIZ_SAVE_DATA_FAILED' };
  await type('管理密码设置失败');
  press('重试');
  await type('管理密码已生效');
  press('确定');
  expect([lock.adminPassword, steps]).toEqual(['704815', [['goBack']]]);
  close();
});

test('a new management password that never reaches the lock is not reported as set', async () => {
  const { lock } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  freezeTime();
  const store = new LMSetAdminPwdPageStore();
  const { popup, toast, close } = openStore(store);
  jest.spyOn(lock, 'enqueue').mockImplementationOnce(() => undefined);
  [...'704815704815'].forEach(store.entry.type);
  await fastForward(waitUntil(() => (popup()?.content ?? toast()) !== undefined));
  expect([popup(), toast()]).toEqual([undefined, '操作失败，请重试']);
  close();
});
