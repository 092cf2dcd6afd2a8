/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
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

async function open(model: string) {
  const { lock } = await enterManagementMode(simulated.world, { model });
  // Only the test of the list has the time to wait for more.
  lock.hasScannedNetworks = model !== 'Z6R';
  return { lock, ...openScreen(LMWiFiListPage, {}) };
}

test('a lock joins another network once its password is right', async () => {
  const { lock, press, write, shows } = await open('Z6R');
  // The lock finds it only at its second look.
  await press('梧桐里');
  await write('wrong');
  await press('连接');
  await press('重新输入');
  await write('wutong-8');
  await press('连接');
  await shows('连接指定网络成功');
  expect(lock.network?.ssid).toBe('梧桐里');
  expect(managedLock().networkState).toBe(0);
});

test('the phone goes after a lock whose own network moves to another channel', async () => {
  const { lock, press, write, shows } = await open('H6R');
  // The user has read it before the lock's new network is there.
  pace(simulated.world).name = 'usual';
  await press('梧桐里');
  await write('wutong-8');
  await press('连接');
  await press(/知道了/);
  await waitUntil(() => lock.network?.ssid === '梧桐里');
  await shows('连接指定网络成功');
  expect(simulated.world.wifi.joined.ssid).toMatch(/_AP_1$/);
  await waitUntil(() => lock.isConnected);
});

test('the user of an iPhone has to lead it there, and the management ends', async () => {
  const { phone } = simulated.world;
  phone.facts = { ...phone.facts, os: 'ios' };
  await simulated.restartApp();
  const { lock, press, write, shows, leads } = await open('H6R');
  await press('梧桐里');
  await write('wutong-8');
  await press('连接');
  await shows(/手机需重新进入管理模式/);
  await waitUntil(() => !lock.isConnected);
  // The end of the link that goes with it is no further news.
  expect(screen.getAllByRole('dialog')).toHaveLength(1);
  await press(/知道了/);
  await leads('reset', ['mainPage']);
  expect(lock.network?.ssid).toBe('梧桐里');
});

/** The list of networks of a lock that is managed on its own, and what becomes of the link to that. */
async function openOnHotspot() {
  const { lock } = await enterManagementMode(simulated.world, { model: 'H6R' });
  lock.hasScannedNetworks = true;
  const store = new WifiLockLMWiFiListPageStore();
  openStore(store);
  const told = jest.spyOn(store, 'showOnManagementScreens');
  const linkIs = (wanted: number) =>
    new Promise<void>((resolve) => {
      store.addListener(
        EventType.EVENT_TYPE_ON_TCP_SOCKET_CONNECT_STATUS_CHANGED,
        (status) => status === wanted && resolve(),
      );
    });
  freezeTime();
  return { lock, store, told, linkIs };
}

test('a lock that has been silent for a while can be asked again', async () => {
  const { lock, store, told, linkIs } = await openOnHotspot();
  lock.faults = { silent: true };
  store.scan();
  await fastForward(linkIs(CONNECT_SUCCESS));
  lock.faults = {};
  await fastForward(store.scan());
  expect([store.networkScan.hasFailed, told.mock.calls]).toEqual([false, []]);
});

test('whoever was away too long reads why the management has ended, and nothing else', async () => {
  const { store, told, linkIs } = await openOnHotspot();
  store.superOnShowManageTimeOutPop(60_000);
  await fastForward(linkIs(DISCONNECT));
  const content = strings('common.manageModeEndedContent');
  expect(told.mock.calls).toEqual([[expect.objectContaining({ content })]]);
});

test('the phone goes after a lock that moves with its network at home, and finds networks again', async () => {
  const { wifi } = simulated.world;
  const { lock, press, shows } = await open('H6R');
  await shows('梧桐里');
  await press('WLAN');
  await shows(/网络连接未开启/);
  wifi.changeHomeChannel(1);
  await press('WLAN');
  await press(/知道了/);
  await waitUntil(() => wifi.joined.ssid.endsWith('_AP_1') && lock.isConnected);
  await shows('梧桐里');
  await waitUntil(() => screen.queryByRole('dialog') === null);
});

test('a lock that joins after somebody has left names its new network', async () => {
  const { lock, press, write, close } = await open('Z6R');
  lock.hasScannedNetworks = true;
  pace(simulated.world).name = 'usual';
  await press('梧桐里');
  await write('wutong-8');
  await press('连接');
  await waitUntil(() => lock.networkResult === 1);
  close();
  await waitUntil(() => managedLock().lockInfo?.hotspot.hotSpotName === '梧桐里');
});

test('without the right to know where the phone is there is a way to ask for it again', async () => {
  const { phone } = simulated.world;
  phone.refusedPermissions.add('android.permission.ACCESS_FINE_LOCATION');
  const { press, shows } = await open('H6R');
  await shows(strings('common.getDataFailPopContent'));
  phone.refusedPermissions.clear();
  await press(strings('common.retryTxt'));
  await shows('梧桐里');
});

test('a network that has gone leaves the list with the next search', async () => {
  const { wifi } = simulated.world;
  const { lock } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  lock.hasScannedNetworks = true;
  const switchOff = wifi.addNetwork({ ssid: 'Balcony', password: '', rssi: -60, channel: 6 });
  freezeTime();
  const store = new LMWiFiListPageStore();
  const { close } = openStore(store);
  const names = () => store.networkScan.networks?.map(({ hotSpotName }) => hotSpotName) ?? [];
  await fastForward(when(() => names().includes('Balcony')));
  switchOff();
  store.scan();
  await fastForward(when(() => !names().includes('Balcony')));
  expect(names()).toContain(wifi.home.ssid);
  close();
});
