/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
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
// Some tests freeze the time. Restoring it here also covers tests that fail halfway, so the next
// test doesn't start with frozen timers.
afterEach(() => jest.useRealTimers());

const deviceProfile = catalogue.find(({ DeviceModel }) => DeviceModel === 'H6R');
const keypadTitle = strings('common.lockEnterManageModePopVerifyPasswordTitle');

const newLock = () => simulated.world.lock({ model: 'H6R' });
/**
 * The network name ends with the last four characters of the serial number: E400000000000001 gives
 * TL_H6R_0001_AP.
 */
const networkOf = ({ serial }: Lock) => ({ SSID: `TL_H6R_${serial.slice(-4)}_AP`, authMode: 0 });
const join = (lock: Lock) => simulated.world.wifi.join(networkOf(lock).SSID, '');

/**
 * The default parameter is evaluated at each call, so this signs in to the world that is current
 * at that moment.
 */
const signIn = ({ world } = simulated) =>
  setCurrentUser(world.signIn(world.account('13800000001')));

beforeEach(async () => {
  await signIn();
  PeripheralBleService.getInstance().init(handleLockMessage);
});

test('connects to the chosen lock, then asks for its management password', async () => {
  // The second lock gives the scan more than one candidate, so pressing the entry with this serial
  // number's ending really makes a choice.
  const lock = newLock();
  newLock();
  const scan = openScreen(WifiLockAndroidBindDevicePage, { isSelectLock: true, deviceProfile });
  await scan.press(new RegExp(lock.serial.slice(-4)));
  // Each recorded call holds the method, the route and its parameters. If the route was never
  // opened, the fallback leaves `nextParams` undefined and the test fails further down.
  const [, , nextParams] =
    scan.navigationCalls.find(([, to]) => to === 'wifiLockConnectApGuide') ?? [];
  scan.unmount();

  // Joins the hotspot first: on the home network, the screen's first connection attempt takes long to fail.
  join(lock);
  const params = nextParams as ParamsOf<'wifiLockConnectApGuide'>;
  const { waitForText, expectNavigation, unmount } = openScreen(WifiLockConnectApGuidePage, params);
  await waitForText(keypadTitle);
  // The management password of simulated locks.
  for (const digit of '135790') {
    fireEvent.click(screen.getByText(digit));
  }
  await expectNavigation('replace', 'selectUser', { deviceProfile });
  // Closing the screen after a successful login must leave the lock connected, because the next
  // screen goes on using it. The following test covers closing without a login.
  unmount();
  expect(lock.isConnected).toBe(true);
});

test('returns the phone to its own network and releases the lock when the screen closes', async () => {
  const { wifi } = simulated.world;
  // Must be read before `join`, which changes the joined network.
  const home = wifi.joined;
  const lock = newLock();
  join(lock);
  const { waitForText, unmount } = openScreen(WifiLockIOSConnectAPGuidePage, { deviceProfile });
  await waitForText(keypadTitle);
  unmount();
  // The lock disconnects one second after the end of management mode.
  simulated.world.clock.advance(1000);
  // Both effects of closing arrive asynchronously, so the test waits for them together instead of
  // checking at once.
  await waitUntil(() => wifi.joined === home && !lock.isConnected);
});

test('stops keeping the lock in management mode after two idle minutes', async () => {
  const lock = newLock();
  join(lock);
  freezeTime();
  const checks = jest.spyOn(PeripheralBleService.getInstance(), 'checkLockConnected');
  const params = { deviceProfile, connectApInfo: { ...networkOf(lock), pwd: '' } };
  const { unmount } = openStore(new WifiLockConnectApGuidePageStore(params));
  // Waits until the lock's information has arrived. Checks made while connecting are then cleared,
  // so that only those made while idle are counted.
  await fastForward(when(() => managedLock().lockInfo?.lockSn === lock.serial));
  checks.mockClear();
  // Ten minutes is far beyond the limit: if the checks never stopped, there would be about 200 of
  // them, 600 seconds divided by 3.
  jest.advanceTimersByTime(600_000);
  // Two minutes, with a check every 3 seconds.
  expect(checks.mock.calls.length).toBeLessThanOrEqual(40);
  unmount();
});

const wrongLockText = '当前门锁添加入口错误，请选择正确的设备添加入口';

test.each([
  // Name, error text, parameters of the screen, whether the lock is busy
  [
    'is managed by another user',
    '门锁正在被其他用户管理，您无法管理此门锁。',
    { deviceProfile },
    true,
  ],
  [
    'is of another model',
    wrongLockText,
    { deviceProfile: { ...deviceProfile, DeviceModel: 'H1R' } },
  ],
  ['is not the chosen one', wrongLockText, { deviceProfile, lockSn: 'E400000000000001' }],
])('rejects a lock that %s', async (_, reason, params, busy = false) => {
  const lock = newLock();
  // Set before joining, so that the lock is already busy when the screen first talks to it.
  lock.faults = { busy };
  join(lock);
  const { waitForText, press, expectNavigation } = openScreen(
    WifiLockIOSConnectAPGuidePage,
    params,
  );
  await waitForText(reason);
  await press('确定');
  // A rejected lock ends the whole flow: the app resets to the main page instead of going back one
  // screen.
  await expectNavigation('reset', ['mainPage']);
});

test("asks the user to join the hotspot in the settings if the app can't", async () => {
  const lock = newLock();
  // The wrong password makes the join fail, which leads to `showJoinError` in the store.
  const connectApInfo = { ...networkOf(lock), pwd: 'wrong' };
  const params = { deviceProfile, isSelectLock: true };
  const { press, waitForText, expectNavigation } = openScreen(WifiLockConnectApGuidePage, {
    ...params,
    connectApInfo,
  });
  await press('继续');
  await waitForText('门锁Wi-Fi连接失败，请重试');
  await press('确定');
  // `params` lacks `connectApInfo`, so this also checks that the store removes the hotspot's data
  // before it opens the next screen.
  await expectNavigation('replace', 'wifiLockIOSConnectAPGuidePage', params);
});

test.each([
  ['in the permission prompt', false],
  ['in the settings', true],
])('connects an iPhone after local network access is allowed %s', async (_, usesSettings) => {
  const { phone } = simulated.world;
  phone.properties = ios;
  await simulated.restartApp();
  // The sign-in of `beforeEach` took place before the restart, and with the previous phone model,
  // so it is repeated here.
  await signIn();
  join(newLock());
  // By default, the simulated user allows the access in the prompt.
  if (usesSettings) {
    phone.refusedPermissions.add('local network');
  }
  const { press, waitForText } = openScreen(WifiLockIOSConnectAPGuidePage, { deviceProfile });
  await waitForText(/本地网络/);
  if (usesSettings) {
    await press('去开启');
    // Imitates a visit to the settings: the app goes to the background, the permission is granted
    // there, and the app becomes active again. Clearing the refusal after the return could come
    // too late for a check made at that moment.
    phone.appState = 'background';
    phone.refusedPermissions.clear();
    phone.appState = 'active';
  }
  await waitForText(keypadTitle);
});

test('stops scanning after a minute without a result, and scans again on request', async () => {
  freezeTime();
  // This lock is nearby but has another serial number than the expected one, so it must not count
  // as a result.
  newLock();
  const lockSn = 'E400000000000001';
  const store = new WifiLockAndroidBindDevicePageStore({ deviceProfile, lockSn });
  const { popup, pressPopupButton, unmount } = openStore(store);
  await fastForward(when(() => store.state === 'scanning'));
  // Measured from the moment scanning begins, so that the preparation before it doesn't count
  // towards the minute.
  const start = Date.now();
  await fastForward(when(() => store.state === 'stopped'));
  expect(Date.now() - start).toBe(60_000);
  expect(popup()?.content).toBe(strings('wifiLockAndroidBindDevice.noLockFoundTitle'));

  // The expected lock appears only now. The list must then hold exactly one entry, although the
  // first lock is still nearby.
  simulated.world.lock({ model: 'H6R', serial: lockSn });
  pressPopupButton(strings('wifiLockAndroidBindDevice.reScan'));
  await fastForward(when(() => store.scanDevices.length === 1));
  unmount();
});
