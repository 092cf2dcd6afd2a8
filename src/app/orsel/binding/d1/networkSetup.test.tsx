/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { Config } from '@orsel/foundation/session/Config';
import { strings } from '@orsel/i18n/strings';
import { lockSetup } from '@orsel/lockchannel/NetConfigController';
import { openScreen } from '@orsel/testing/openScreen';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { unwrap } from '@orsel/testing/unwrap';
import { waitUntil } from '@orsel/testing/waitUntil';
import { faults } from '@simulator/cloud/Faults';
import type { D1LockOptions } from '@simulator/devices/d1/D1Lock';
import { keyService } from '@simulator/keys/KeyService';
import { catalogue } from '@simulator/sample/documents';
import { simulatedWorld } from '@simulator/testing';
import { screen } from '@testing-library/react';
import { DeviceNetConfigPage } from './DeviceNetConfigPage';
import { IOSConnectAPGuidePage } from './IOSConnectAPGuidePage';
import { SelectNetConfigWifiPage } from './SelectNetConfigWifiPage';

const simulated = simulatedWorld();
const homeNetwork = { SSID: 'Maple Street 12', authMode: 3, pwd: 'maple-12' };

/** Signs in, creates the keys for a lock, and connects the phone to the lock's hotspot. */
async function joinHotspot(options?: D1LockOptions) {
  const { world } = simulated;
  const account = world.account('13800000001');
  await setCurrentUser(world.signIn(account));
  const service = keyService(world);
  Config.getInstance().setQevSessionId(
    service.openSession(service.issueTicket(account.fullPhoneNumber)),
  );
  await unwrap(lockSetup().createNetConfigDeviceKey());
  const lock = world.d1Lock(options);
  lock.openHotspot();
  world.wifi.join(lock.hotspotName, '');
  return lock;
}

/** Opens the screen that sends the keys and the Wi-Fi password to the lock. */
async function openNetConfig(netInfo = homeNetwork, options?: D1LockOptions) {
  const lock = await joinHotspot(options);
  await unwrap(lockSetup().checkNetConfigCommunication());
  return { lock, ...openScreen(DeviceNetConfigPage, { netInfo, unlockPwd: '246810' }) };
}

test('only sets up a lock of the chosen model', async () => {
  await joinHotspot();
  const profileOf = (model: string) => ({
    deviceProfile: catalogue.find(({ DeviceModel }) => DeviceModel === model) ?? {},
  });
  const matchingGuide = openScreen(IOSConnectAPGuidePage, profileOf('L7/L7X'));
  await matchingGuide.expectNavigation('replace', 'selectNetConfigWifi');
  matchingGuide.unmount();

  const wrongGuide = openScreen(IOSConnectAPGuidePage, profileOf('D9'));
  await wrongGuide.waitForText('当前门锁添加入口错误，请选择正确的设备添加入口');
  await wrongGuide.press('确定');
  await wrongGuide.expectNavigation('goBack');
});

test('has header buttons that reload the networks and cancel the setup', async () => {
  const lock = await joinHotspot();
  await unwrap(lockSetup().checkNetConfigCommunication());
  const { wifi } = simulated.world;
  const { press, waitForText, expectNavigation } = openScreen(SelectNetConfigWifiPage, {});
  await waitForText('Maple Street 12');
  wifi.addNetwork({ ssid: 'Balcony', password: '', rssi: -50, channel: 1 });
  await press('刷新');
  await press('Maple Street 12');
  await waitForText('Balcony');

  // Away from the hotspot, the phone can't reach the lock.
  wifi.join('Maple Street 12', 'maple-12');
  await press('刷新');
  await waitForText(strings('errorMessage.networkError'));
  wifi.join(lock.hotspotName, '');
  await press(strings('common.backTxt'));
  await press('立即退出');
  await expectNavigation('reset', ['mainPage']);
  // The lock closes its hotspot half a second after the setup was cancelled.
  simulated.world.clock.advance(500);
  await waitUntil(() => wifi.deviceNetworks.length === 0);
});

test('checks the password length, and drops the password when the user chooses an open network', async () => {
  await joinHotspot();
  await unwrap(lockSetup().checkNetConfigCommunication());
  const { press, typeText, waitForText, expectNavigation } = openScreen(
    SelectNetConfigWifiPage,
    {},
  );
  await typeText('maple-1');
  await press('下一步');
  await waitForText('Wi-Fi 密码长度不能小于 8 位');
  await press('Maple Street 12');
  await press('Corner Café');
  await press('下一步');
  await expectNavigation('push', 'setUnlockPwd', {
    netInfo: { SSID: 'Corner Café', authMode: 0, pwd: '' },
  });
});

test('goes back after a wrong Wi-Fi password, so that the user can correct it', async () => {
  const { waitForText, press, expectNavigation } = await openNetConfig({
    ...homeNetwork,
    pwd: 'maple-13',
  });
  await waitForText('Wi-Fi 网络密码错误，请退出重新输入Wi-Fi密码');
  await press('确定');
  await expectNavigation('goBack');
});

test('deletes the keys from the lock when the user cancels the setup', async () => {
  // The wrong password stops the setup after the keys were sent.
  const { lock, waitForText, press, expectNavigation } = await openNetConfig({
    ...homeNetwork,
    pwd: 'maple-13',
  });
  await waitForText(/密码错误/);
  expect(lock.keys).toBeDefined();
  await press('确定');
  await press(strings('common.backTxt'));
  await press('立即退出');
  await expectNavigation('reset', ['mainPage']);
  await waitUntil(() => !lock.keys);
});

test('retries until the cloud has saved the keys', async () => {
  const { world } = simulated;
  faults(world).set('SAVE_LOCK_KEY_INFO', { status: 503, times: 1 });
  const { lock, waitForText } = await openNetConfig();
  screen.getByRole('progressbar');
  await waitForText('设备连接 Wi-Fi 网络成功');
  expect(world.account('13800000001').devices).toEqual([lock]);
});

test("explains why a lock of another account can't be added", async () => {
  // A lock that already has a password was set up before, here by another user.
  const { waitForText } = await openNetConfig(homeNetwork, { password: '135790' });
  await waitForText(/未能添加到您的账号/);
  expect(screen.queryByText('设备连接 Wi-Fi 网络失败')).toBeNull();
});
