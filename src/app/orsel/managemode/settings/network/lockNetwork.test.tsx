/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { connections } from '@orsel/foundation/constants/connections';
import { EventType } from '@orsel/foundation/constants/EventType';
import { strings } from '@orsel/i18n/strings';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { enterManagementMode } from '@orsel/testing/enterManagementMode';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { openScreen } from '@orsel/testing/openScreen';
import { openStore } from '@orsel/testing/openStore';
import { waitUntil } from '@orsel/testing/waitUntil';
import { simulatedWorld } from '@simulator/testing';
import { pace } from '@simulator/world/Pace';
import { screen } from '@testing-library/react';
import { when } from 'mobx';
import { LMWiFiListPage } from './LMWiFiListPage';
import { LMWiFiListPageStore } from './LMWiFiListPageStore';
import { WifiLockLMWiFiListPageStore } from './WifiLockLMWiFiListPageStore';

const { CONNECT_SUCCESS, DISCONNECT } = connections.TCP_SOCKET_CONNECT_STATUS;
const simulated = simulatedWorld();
afterEach(() => jest.useRealTimers());

async function openPage(model: string) {
  const { lock } = await enterManagementMode(simulated.world, { model });
  // A lock's first scan finds only strong networks. The tests with an H6R skip this scan to save time.
  lock.hasScannedNetworks = model !== 'Z6R';
  return { lock, ...openScreen(LMWiFiListPage, {}) };
}

test('joins another network after the user has corrected the password', async () => {
  const { lock, press, typeText, waitForText } = await openPage('Z6R');
  // The lock finds this network in its second scan.
  await press('梧桐里');
  await typeText('wrong');
  await press('连接');
  await press('重新输入');
  await typeText('wutong-8');
  await press('连接');
  await waitForText('连接指定网络成功');
  expect(lock.network?.ssid).toBe('梧桐里');
  // 0: connected.
  expect(managedLock().networkState).toBe(0);
});

test("reconnects when the lock's hotspot moves to another channel", async () => {
  const { lock, press, typeText, waitForText } = await openPage('H6R');
  // At this pace, the hotspot takes seconds to restart, so the user closes the popup before the hotspot is
  // ready.
  pace(simulated.world).name = 'usual';
  await press('梧桐里');
  await typeText('wutong-8');
  await press('连接');
  await press(/知道了/);
  await waitUntil(() => lock.network?.ssid === '梧桐里');
  await waitForText('连接指定网络成功');
  expect(simulated.world.wifi.joined.ssid).toMatch(/_AP_1$/);
  await waitUntil(() => lock.isConnected);
});

test("ends management mode on an iPhone when the lock's hotspot moves to another channel", async () => {
  const { phone } = simulated.world;
  phone.properties = { ...phone.properties, os: 'ios' };
  await simulated.restartApp();
  const { lock, press, typeText, waitForText, expectNavigation } = await openPage('H6R');
  await press('梧桐里');
  await typeText('wutong-8');
  await press('连接');
  await waitForText(/手机需重新进入管理模式/);
  await waitUntil(() => !lock.isConnected);
  // The lost connection doesn't open a second popup.
  expect(screen.getAllByRole('dialog')).toHaveLength(1);
  await press(/知道了/);
  await expectNavigation('reset', ['mainPage']);
  expect(lock.network?.ssid).toBe('梧桐里');
});

/** Opens the network list of a lock that is managed over its hotspot, with fake timers. */
async function openOnHotspot() {
  const { lock } = await enterManagementMode(simulated.world, { model: 'H6R' });
  lock.hasScannedNetworks = true;
  const store = new WifiLockLMWiFiListPageStore();
  openStore(store);
  const showPopup = jest.spyOn(store, 'showOnManagementScreens');
  const waitForStatus = (expectedStatus: number) =>
    new Promise<void>((resolve) => {
      store.addListener(
        EventType.EVENT_TYPE_ON_TCP_SOCKET_CONNECT_STATUS_CHANGED,
        (status) => status === expectedStatus && resolve(),
      );
    });
  freezeTime();
  return { lock, store, showPopup, waitForStatus };
}

test('scans again after the lock was silent for a while', async () => {
  const { lock, store, showPopup, waitForStatus } = await openOnHotspot();
  lock.faults = { silent: true };
  store.scan();
  await fastForward(waitForStatus(CONNECT_SUCCESS));
  lock.faults = {};
  await fastForward(store.scan());
  expect([store.networkScan.hasFailed, showPopup.mock.calls]).toEqual([false, []]);
});

test('only shows one popup if management mode ends while the user is away', async () => {
  const { store, showPopup, waitForStatus } = await openOnHotspot();
  // The prompt for idle users is a minute late, because the app was suspended. So management mode ends at
  // once.
  store.superOnShowManageTimeOutPop(60_000);
  await fastForward(waitForStatus(DISCONNECT));
  const content = strings('common.manageModeEndedContent');
  expect(showPopup.mock.calls).toEqual([[expect.objectContaining({ content })]]);
});

test('reconnects and scans again when the home network moves to another channel', async () => {
  const { wifi } = simulated.world;
  const { lock, press, waitForText } = await openPage('H6R');
  await waitForText('梧桐里');
  await press('WLAN');
  await waitForText(/网络连接未开启/);
  wifi.changeHomeChannel(1);
  await press('WLAN');
  await press(/知道了/);
  await waitUntil(() => wifi.joined.ssid.endsWith('_AP_1') && lock.isConnected);
  await waitForText('梧桐里');
  await waitUntil(() => screen.queryByRole('dialog') === null);
});

test('updates the network name if the lock joins after the user has left', async () => {
  const { lock, press, typeText, unmount } = await openPage('Z6R');
  lock.hasScannedNetworks = true;
  pace(simulated.world).name = 'usual';
  await press('梧桐里');
  await typeText('wutong-8');
  await press('连接');
  // The lock is still joining the network.
  await waitUntil(() => lock.networkResult === 1);
  unmount();
  await waitUntil(() => managedLock().lockInfo?.hotspot.hotSpotName === '梧桐里');
});

test('asks for the location permission again on retry', async () => {
  const { phone } = simulated.world;
  phone.refusedPermissions.add('android.permission.ACCESS_FINE_LOCATION');
  const { press, waitForText } = await openPage('H6R');
  await waitForText(strings('common.getDataFailPopContent'));
  phone.refusedPermissions.clear();
  await press(strings('common.retryTxt'));
  await waitForText('梧桐里');
});

test("removes a network that the next search doesn't find", async () => {
  const { wifi } = simulated.world;
  const { lock } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  lock.hasScannedNetworks = true;
  const removeNetwork = wifi.addNetwork({ ssid: 'Balcony', password: '', rssi: -60, channel: 6 });
  freezeTime();
  const store = new LMWiFiListPageStore();
  const { unmount } = openStore(store);
  const names = () => store.networkScan.networks?.map(({ hotSpotName }) => hotSpotName) ?? [];
  await fastForward(when(() => names().includes('Balcony')));
  removeNetwork();
  store.scan();
  await fastForward(when(() => !names().includes('Balcony')));
  expect(names()).toContain(wifi.home.ssid);
  unmount();
});
