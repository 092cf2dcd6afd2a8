/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { managedSettings } from '@orsel/lockchannel/SetController';
import { enterManagementMode } from '@orsel/testing/enterManagementMode';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { openScreen } from '@orsel/testing/openScreen';
import { openStore } from '@orsel/testing/openStore';
import { waitUntil } from '@orsel/testing/waitUntil';
import { simulatedWorld } from '@simulator/testing';
import { LMSettingDatePage } from './LMSettingDatePage';
import { LMSettingDatePageStore } from './LMSettingDatePageStore';
import { LMSettingSelectTimeZonePageStore } from './LMSettingSelectTimeZonePageStore';

const simulated = simulatedWorld();
afterEach(() => jest.useRealTimers());
const HOUR = 3_600_000;

test('sets the date and time of a lock without a network', async () => {
  const { clock } = simulated.world;
  const { lock } = await enterManagementMode(
    simulated.world,
    { model: 'Z6R' },
    ({ settings, time }) => {
      settings.wifi = false;
      // The lock shows 09:30 on 10 May 2025.
      time.offset = Date.UTC(2025, 4, 10, 9, 30) - time.zone * HOUR - clock.now();
    },
  );
  const sent = jest.spyOn(managedSettings(), 'sendUpdateLockLocalTime');
  const { press, waitForText } = openScreen(LMSettingDatePage, {});
  await press(/日期设置/);
  await press(/月15日/);
  // The lock sends its old time again while the user is choosing. The choice must not be lost.
  managedLock().sendGetLockInfoFromLock();
  await press('确定');
  await waitForText('2025年05月15日');
  const shown = new Date(clock.now() + lock.time.offset + lock.time.zone * HOUR).toISOString();
  expect(shown).toMatch(/^2025-05-15T09:3/);
  await press(/时间设置/);
  await press('确定');
  await waitUntil(() => sent.mock.calls.length === 2);
  expect(new Date(sent.mock.lastCall?.[1] ?? 0).getHours()).toBe(9);
  expect(simulated.world.events.all('trouble')).toEqual([]);
});

test('changes the time zone over the network, and shows an error if the lock has no connection yet', async () => {
  const { lock } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  const store = new LMSettingSelectTimeZonePageStore();
  const { popup, toast } = openStore(store);
  const dateStore = new LMSettingDatePageStore();
  expect([store.chosen, dateStore.isAutomatic]).toEqual([8, true]);
  store.choose(-5);
  await store.submit();
  expect([popup()?.content, lock.time.zone]).toEqual(['自动对时成功', -5]);

  // 1: the lock is still joining its network.
  lock.faults = { joinResult: 1 };
  store.choose(1);
  await store.submit();
  expect([toast(), lock.time.zone]).toEqual(['自动对时失败，请您手动设置系统时间', -5]);
  // Without a connection, the lock doesn't get its time from the network.
  expect(dateStore.isAutomatic).toBe(false);
});

test('reports a new time zone as saved even if the answer is lost', async () => {
  const { lock } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  const store = new LMSettingSelectTimeZonePageStore();
  const { popup } = openStore(store);
  freezeTime();
  lock.faults = { lostAnswer: ble.BLE_P_CMD_SNTP_RET };
  store.choose(9);
  await fastForward(store.submit());
  expect([popup()?.content, store.lock?.timeZone.timeZone]).toEqual(['自动对时成功', 9]);
});
