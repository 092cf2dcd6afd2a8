/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
import type { ParamsOf } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { handleLockMessage, managedLock } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { openScreen } from '@orsel/testing/openScreen';
import { openStore } from '@orsel/testing/openStore';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { waitUntil } from '@orsel/testing/waitUntil';
import type { Lock } from '@simulator/devices/lock/Lock';
import { ios } from '@simulator/phone/phoneModels';
import { catalogue } from '@simulator/sample/documents';
import { simulatedWorld } from '@simulator/testing';
import { fireEvent, screen } from '@testing-library/react';
import { when } from 'mobx';
import { WifiLockAndroidBindDevicePage } from './WifiLockAndroidBindDevicePage';
import { WifiLockAndroidBindDevicePageStore } from './WifiLockAndroidBindDevicePageStore';
import { WifiLockConnectApGuidePage } from './WifiLockConnectApGuidePage';
import { WifiLockConnectApGuidePageStore } from './WifiLockConnectApGuidePageStore';
import { WifiLockIOSConnectAPGuidePage } from './WifiLockIOSConnectAPGuidePage';

const simulated = simulatedWorld();
afterEach(() => jest.useRealTimers());

const deviceProfile = catalogue.find(({ DeviceModel }) => DeviceModel === 'H6R');
const keypad = strings('common.lockEnterManageModePopVerifyPasswordTitle');

const newLock = () => simulated.world.lock({ model: 'H6R' });
const networkOf = ({ serial }: Lock) => ({ SSID: `TL_H6R_${serial.slice(-4)}_AP`, authMode: 0 });
const join = (lock: Lock) => simulated.world.wifi.join(networkOf(lock).SSID, '');

const signIn = ({ world } = simulated) =>
  setCurrentUser(world.signIn(world.account('13800000001')));

beforeEach(async () => {
  await signIn();
  PeripheralBleService.getInstance().init(handleLockMessage);
});

test('of the locks around the chosen one is joined, and opened to its owner', async () => {
  const lock = newLock();
  newLock();
  const scan = openScreen(WifiLockAndroidBindDevicePage, { isSelectLock: true, deviceProfile });
  await scan.press(new RegExp(lock.serial.slice(-4)));
  const [, , chosen] = scan.steps.find(([, to]) => to === 'wifiLockConnectApGuide') ?? [];
  scan.close();

  // The first try to reach a lock would end late, on the network of the home.
  join(lock);
  const params = chosen as ParamsOf<'wifiLockConnectApGuide'>;
  const { shows, leads, close } = openScreen(WifiLockConnectApGuidePage, params);
  await shows(keypad);
  for (const digit of '135790') {
    fireEvent.click(screen.getByText(digit));
  }
  await leads('replace', 'selectUser', { deviceProfile });
  close();
  expect(lock.isConnected).toBe(true);
});

test('whoever leaves on the way has the phone back on its own network, and the lock is free', async () => {
  const { wifi } = simulated.world;
  const home = wifi.joined;
  const lock = newLock();
  join(lock);
  const { shows, close } = openScreen(WifiLockIOSConnectAPGuidePage, { deviceProfile });
  await shows(keypad);
  close();
  simulated.world.clock.advance(1000);
  await waitUntil(() => wifi.joined === home && !lock.isConnected);
});

test('at the keypad the lock hears no longer than two minutes that somebody is there', async () => {
  const lock = newLock();
  join(lock);
  freezeTime();
  const looks = jest.spyOn(PeripheralBleService.getInstance(), 'checkLockConnected');
  const wanted = { deviceProfile, connectApInfo: { ...networkOf(lock), pwd: '' } };
  const { close } = openStore(new WifiLockConnectApGuidePageStore(wanted));
  await fastForward(when(() => managedLock().lockInfo?.lockSn === lock.serial));
  looks.mockClear();
  jest.advanceTimersByTime(600_000);
  expect(looks.mock.calls.length).toBeLessThanOrEqual(40);
  close();
});

const wrongEntry = '当前门锁添加入口错误，请选择正确的设备添加入口';

test.each([
  ['serves somebody else', '门锁正在被其他用户管理，您无法管理此门锁。', { deviceProfile }, true],
  ['is of another model', wrongEntry, { deviceProfile: { ...deviceProfile, DeviceModel: 'H1R' } }],
  ['is not the chosen one', wrongEntry, { deviceProfile, lockSn: 'E400000000000001' }],
])('a lock that %s is left alone', async (_, why, wanted, busy = false) => {
  const lock = newLock();
  lock.faults = { busy };
  join(lock);
  const { shows, press, leads } = openScreen(WifiLockIOSConnectAPGuidePage, wanted);
  await shows(why);
  await press('确定');
  await leads('reset', ['mainPage']);
});

test('a network that the phone can’t join by itself is left to the user', async () => {
  const lock = newLock();
  const connectApInfo = { ...networkOf(lock), pwd: 'wrong' };
  const wanted = { deviceProfile, isSelectLock: true };
  const { press, shows, leads } = openScreen(WifiLockConnectApGuidePage, {
    ...wanted,
    connectApInfo,
  });
  await press('继续');
  await shows('门锁Wi-Fi连接失败，请重试');
  await press('确定');
  await leads('replace', 'wifiLockIOSConnectAPGuidePage', wanted);
});

test.each([
  ['when the phone asks', false],
  ['in the settings', true],
])('an iPhone reaches the lock once the user has allowed it %s', async (_, isSettings) => {
  const { phone } = simulated.world;
  phone.facts = ios;
  await simulated.restartApp();
  await signIn();
  join(newLock());
  if (isSettings) {
    phone.refusedPermissions.add('local network');
  }
  const { press, shows } = openScreen(WifiLockIOSConnectAPGuidePage, { deviceProfile });
  await shows(/本地网络/);
  if (isSettings) {
    await press('去开启');
    phone.appState = 'background';
    phone.refusedPermissions.clear();
    phone.appState = 'active';
  }
  await shows(keypad);
});

test('a search ends after a minute without a lock, and begins anew when the user wants it', async () => {
  freezeTime();
  newLock();
  const lockSn = 'E400000000000001';
  const store = new WifiLockAndroidBindDevicePageStore({ deviceProfile, lockSn });
  const { popup, press, close } = openStore(store);
  await fastForward(when(() => store.state === 'scanning'));
  const start = Date.now();
  await fastForward(when(() => store.state === 'stopped'));
  expect(Date.now() - start).toBe(60_000);
  expect(popup()?.content).toBe(strings('wifiLockAndroidBindDevice.noLockFoundTitle'));

  simulated.world.lock({ model: 'H6R', serial: lockSn });
  press(strings('wifiLockAndroidBindDevice.reScan'));
  await fastForward(when(() => store.scanDevices.length === 1));
  close();
});
