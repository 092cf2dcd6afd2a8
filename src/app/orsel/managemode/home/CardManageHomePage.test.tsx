/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Config } from '@orsel/foundation/session/Config';
import { settings } from '@orsel/foundation/settings';
import { strings } from '@orsel/i18n/strings';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { enterManagementMode } from '@orsel/testing/enterManagementMode';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { openScreen } from '@orsel/testing/openScreen';
import { openStore } from '@orsel/testing/openStore';
import { unwrap } from '@orsel/testing/unwrap';
import { waitUntil } from '@orsel/testing/waitUntil';
import { endManagement } from '@simulator/devices/lock/atDoor';
import type { Lock, LockOptions } from '@simulator/devices/lock/Lock';
import { bluetooth } from '@simulator/phone/Bluetooth';
import { simulatedWorld } from '@simulator/testing';
import { screen } from '@testing-library/react';
import { when } from 'mobx';
import { LMLockSoundSettingPageStore } from '../settings/LMLockSoundSettingPageStore';
import { CardManageHomePage } from './CardManageHomePage';
import { CardManageHomePageStore } from './CardManageHomePageStore';
import { NetworkState } from './NetworkState';

const simulated = simulatedWorld();
afterEach(() => jest.useRealTimers());

async function open(options: LockOptions) {
  const { lock, deviceProfile } = await enterManagementMode(simulated.world, options);
  Config.getInstance().setCurrentRouteName('cardManageHomePage');
  return { lock, ...openScreen(CardManageHomePage, { deviceProfile }) };
}

test('the home screen tells how the lock is, and leads away from it', async () => {
  const { lock, shows, press, leads } = await open({ model: 'Z6R' });
  await shows('已连接');
  await shows('3人');
  await waitUntil(() => screen.queryAllByText(/指纹开锁/).length === 2);
  await shows('82%');
  await press('设置');
  await leads('navigate', 'lockSetting');

  await press(strings('common.backTxt'));
  await press('立即退出');
  await leads('reset', ['mainPage']);
  await waitUntil(() => !lock.isVerified);
});

test('a lock without a network or a log says so', async () => {
  const world = simulated.world;
  const { lock, deviceProfile } = await enterManagementMode(world, { model: 'Z6R' });
  lock.log.clear();
  lock.network = undefined;
  const { shows } = openScreen(CardManageHomePage, { deviceProfile });
  await shows('未找到网络');
  await shows('暂无记录');
});

test('a lock that is long in reaching its network tells the rest', async () => {
  const { lock, deviceProfile } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  lock.faults = { lostAnswer: ble.BLE_P_CMD_SNTP_RET };
  const { shows } = openScreen(CardManageHomePage, { deviceProfile });
  await shows('3人');
  await waitUntil(() => screen.queryAllByText(/指纹开锁/).length === 2);
});

test('who comes back waits for no answer that the last stay has missed', async () => {
  const { lock, deviceProfile } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  lock.faults = { lostAnswer: ble.BLE_P_CMD_SNTP_RET };
  const { time } = lock;
  const { close } = openScreen(CardManageHomePage, { deviceProfile });
  await waitUntil(() => lock.time !== time);
  close();
  lock.faults = {};
  await unwrap(managedLock().sendVerifyManageLockPwd('135790'));
  await openScreen(CardManageHomePage, { deviceProfile }).shows('已连接');
});

test('the network is told also when it is asked for again before the lock has told the rest', async () => {
  const { lock, deviceProfile } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  const store = new CardManageHomePageStore(deviceProfile);
  const { close } = openStore(store);
  expect(store.overview.network).toBe(NetworkState.JOINING);
  await when(() => store.overview.network === NetworkState.CONNECTED);
  lock.network = undefined;
  store.refresh();
  await when(() => store.overview.network === NetworkState.NOT_FOUND);
  close();
});

test('the owner of a new lock is asked for a management password', async () => {
  const { deviceProfile } = await enterManagementMode(simulated.world, { model: 'Z6R' }, (lock) => {
    lock.adminPassword = settings.initialAdminPassword;
  });
  const { press, leads } = openScreen(CardManageHomePage, { deviceProfile });
  await press('立即设置');
  await leads('navigate', 'setAdminPwd', { hasBack: false });
});

test.each<[string, (lock: Lock) => void]>([
  ['somebody ends the management at the lock', endManagement],
  [
    'Bluetooth is switched off',
    ({ world }) => {
      bluetooth(world).on = false;
    },
  ],
  ['the user walks out of reach', (lock) => lock.closeConnection(true)],
  [
    'that happens while they choose its network',
    (lock) => {
      Config.getInstance().setCurrentRouteName('WiFiList');
      lock.closeConnection(true);
    },
  ],
])('the management is over when %s', async (_, lose) => {
  const { lock, press, shows, leads } = await open({ model: 'Z6R' });
  await shows('3人');
  lose(lock);
  await shows('与门锁断开连接');
  await press('确定');
  await leads('reset', ['mainPage']);
});

/** Somebody manages a lock on its own network, and time waits for the test. */
async function onHotspot() {
  const { lock, deviceProfile } = await enterManagementMode(simulated.world, { model: 'H6R' });
  Config.getInstance().setCurrentRouteName('cardManageHomePage');
  freezeTime();
  const store = new CardManageHomePageStore(deviceProfile);
  const opened = openStore(store);
  await fastForward(when(() => store.overview.network === NetworkState.CONNECTED));
  return { lock, store, ...opened };
}

test('an iPhone that has left the network of the lock learns it from its silence', async () => {
  const { phone, wifi } = simulated.world;
  phone.facts = { ...phone.facts, os: 'ios' };
  await simulated.restartApp();
  const { store, popup, close } = await onHotspot();
  wifi.leave();
  const start = Date.now();
  store.refresh();
  await fastForward(waitUntil(() => popup()?.content === '与门锁断开连接'));
  // By itself it goes on for a minute.
  expect(Date.now() - start).toBeLessThan(30_000);
  close();
});

test('what a lock has done counts, although the link broke before it could say so', async () => {
  const { lock, close } = await onHotspot();
  jest.spyOn(lock, 'say').mockImplementationOnce(() => lock.closeConnection(true));
  const { sound } = openStore(new LMLockSoundSettingPageStore()).screen.store;
  await fastForward(sound.request(false));
  expect([lock.settings.sound, sound.value, sound.hasFailed]).toEqual([false, false, false]);
  close();
});

test('a phone that is put away after the management is back on its own network', async () => {
  const { phone, wifi } = simulated.world;
  const { store, close } = await onHotspot();
  store.exitManage();
  phone.appState = 'background';
  await waitUntil(() => wifi.joined === wifi.home);
  phone.appState = 'active';
  await waitUntil(() => store.appStateActive);
  close();
});

test('who leaves while the link is being made anew gets back to their own network', async () => {
  const { wifi } = simulated.world;
  const { lock, store, close } = await onHotspot();
  const pass = (time: number) => fastForward(new Promise((resolve) => setTimeout(resolve, time)));
  const broken = new Promise((resolve) =>
    AppEventBus.addListener(EventType.EVENT_TYPE_ON_TCP_SOCKET_CONNECT_STATUS_CHANGED, resolve),
  );
  lock.closeConnection(true);
  await fastForward(broken);
  await pass(400);
  store.exitManage();
  await pass(200);
  close();
  await pass(3000);
  expect(wifi.joined).toBe(wifi.home);
});

test('a link on the lock’s own network comes back by itself', async () => {
  const { lock, shows } = await open({ model: 'H6R' });
  await shows('3人');
  lock.closeConnection(true);
  await shows('连接已恢复');
  expect(lock.isVerified).toBe(true);
});
