/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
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

async function openHomePage(options: LockOptions) {
  const { lock, deviceProfile } = await enterManagementMode(simulated.world, options);
  Config.getInstance().setCurrentRouteName('cardManageHomePage');
  return { lock, ...openScreen(CardManageHomePage, { deviceProfile }) };
}

test('shows the state of the lock, and ends management mode on request', async () => {
  const { lock, waitForText, press, expectNavigation } = await openHomePage({ model: 'Z6R' });
  await waitForText('已连接');
  await waitForText('3人');
  await waitUntil(() => screen.queryAllByText(/指纹开锁/).length === 2);
  await waitForText('82%');
  await press('设置');
  await expectNavigation('navigate', 'lockSetting');

  await press(strings('common.backTxt'));
  await press('立即退出');
  await expectNavigation('reset', ['mainPage']);
  await waitUntil(() => !lock.isVerified);
});

test('shows that the lock has no network and an empty log', async () => {
  const world = simulated.world;
  const { lock, deviceProfile } = await enterManagementMode(world, { model: 'Z6R' });
  lock.log.clear();
  lock.network = undefined;
  const { waitForText } = openScreen(CardManageHomePage, { deviceProfile });
  await waitForText('未找到网络');
  await waitForText('暂无记录');
});

test('shows users and log while the lock is still connecting to its network', async () => {
  const { lock, deviceProfile } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  // Without this answer, the lock seems to be still connecting.
  lock.faults = { lostAnswer: ble.BLE_P_CMD_SNTP_RET };
  const { waitForText } = openScreen(CardManageHomePage, { deviceProfile });
  await waitForText('3人');
  await waitUntil(() => screen.queryAllByText(/指纹开锁/).length === 2);
});

test("doesn't wait for an answer that was lost in the previous session", async () => {
  const { lock, deviceProfile } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  lock.faults = { lostAnswer: ble.BLE_P_CMD_SNTP_RET };
  const { time } = lock;
  const { unmount } = openScreen(CardManageHomePage, { deviceProfile });
  // The lock has set its clock, but the answer is lost.
  await waitUntil(() => lock.time !== time);
  unmount();
  lock.faults = {};
  // Entering the management password starts a new session.
  await unwrap(managedLock().sendVerifyManageLockPwd('135790'));
  await openScreen(CardManageHomePage, { deviceProfile }).waitForText('已连接');
});

test('updates the network state when the user refreshes', async () => {
  const { lock, deviceProfile } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  const store = new CardManageHomePageStore(deviceProfile);
  const { unmount } = openStore(store);
  expect(store.overview.network).toBe(NetworkState.JOINING);
  await when(() => store.overview.network === NetworkState.CONNECTED);
  lock.network = undefined;
  store.refresh();
  await when(() => store.overview.network === NetworkState.NOT_FOUND);
  unmount();
});

test('asks the owner of a new lock to set a management password', async () => {
  const { deviceProfile } = await enterManagementMode(simulated.world, { model: 'Z6R' }, (lock) => {
    lock.adminPassword = settings.initialAdminPassword;
  });
  const { press, expectNavigation } = openScreen(CardManageHomePage, { deviceProfile });
  await press('立即设置');
  await expectNavigation('navigate', 'setAdminPwd', { hasBack: false });
});

test.each<[string, (lock: Lock) => void]>([
  ['the lock ends management mode', endManagement],
  [
    'Bluetooth is turned off',
    ({ world }) => {
      bluetooth(world).on = false;
    },
  ],
  ['the phone is out of range', (lock) => lock.closeConnection(true)],
  [
    'the phone is out of range while the network screen is open',
    (lock) => {
      Config.getInstance().setCurrentRouteName('WiFiList');
      lock.closeConnection(true);
    },
  ],
])('shows that the connection is lost when %s', async (_, disconnect) => {
  const { lock, press, waitForText, expectNavigation } = await openHomePage({ model: 'Z6R' });
  await waitForText('3人');
  disconnect(lock);
  await waitForText('与门锁断开连接');
  await press('确定');
  await expectNavigation('reset', ['mainPage']);
});

async function openOnHotspot() {
  const { lock, deviceProfile } = await enterManagementMode(simulated.world, { model: 'H6R' });
  Config.getInstance().setCurrentRouteName('cardManageHomePage');
  freezeTime();
  const store = new CardManageHomePageStore(deviceProfile);
  const opened = openStore(store);
  await fastForward(when(() => store.overview.network === NetworkState.CONNECTED));
  return { lock, store, ...opened };
}

test("detects a lost hotspot on an iPhone when the lock doesn't answer", async () => {
  const { phone, wifi } = simulated.world;
  phone.properties = { ...phone.properties, os: 'ios' };
  await simulated.restartApp();
  const { store, popup, unmount } = await openOnHotspot();
  wifi.leave();
  const start = Date.now();
  store.refresh();
  await fastForward(waitUntil(() => popup()?.content === '与门锁断开连接'));
  // iOS itself only detects the loss after a minute.
  expect(Date.now() - start).toBeLessThan(30_000);
  unmount();
});

test('applies a change even if the connection breaks before the lock answers', async () => {
  const { lock, unmount } = await openOnHotspot();
  jest.spyOn(lock, 'send').mockImplementationOnce(() => lock.closeConnection(true));
  const { sound } = openStore(new LMLockSoundSettingPageStore()).screen.store;
  await fastForward(sound.request(false));
  expect([lock.settings.sound, sound.value, sound.hasFailed]).toEqual([false, false, false]);
  unmount();
});

test('returns the phone to its own network if the app goes to the background after management mode', async () => {
  const { phone, wifi } = simulated.world;
  const { store, unmount } = await openOnHotspot();
  store.exitManage();
  phone.appState = 'background';
  await waitUntil(() => wifi.joined === wifi.home);
  phone.appState = 'active';
  await waitUntil(() => store.appStateActive);
  unmount();
});

test('returns the phone to its own network if the user leaves during a reconnect', async () => {
  const { wifi } = simulated.world;
  const { lock, store, unmount } = await openOnHotspot();
  const wait = (time: number) => fastForward(new Promise((resolve) => setTimeout(resolve, time)));
  const disconnected = new Promise((resolve) =>
    AppEventBus.addListener(EventType.EVENT_TYPE_ON_TCP_SOCKET_CONNECT_STATUS_CHANGED, resolve),
  );
  lock.closeConnection(true);
  await fastForward(disconnected);
  // The app reconnects after 500 ms.
  await wait(400);
  store.exitManage();
  await wait(200);
  unmount();
  await wait(3000);
  expect(wifi.joined).toBe(wifi.home);
});

test("reconnects automatically over the lock's hotspot", async () => {
  const { lock, waitForText } = await openHomePage({ model: 'H6R' });
  await waitForText('3人');
  lock.closeConnection(true);
  await waitForText('连接已恢复');
  expect(lock.isVerified).toBe(true);
});
