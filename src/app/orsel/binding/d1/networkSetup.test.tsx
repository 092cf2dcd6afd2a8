/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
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
const home = { SSID: 'Maple Street 12', authMode: 3, pwd: 'maple-12' };

/** The phone has joined the network that a lock has opened. */
async function atLock(options?: D1LockOptions) {
  const { world } = simulated;
  const person = world.account('13800000001');
  await setCurrentUser(world.signIn(person));
  const service = keyService(world);
  Config.getInstance().setQevSessionId(
    service.openSession(service.issueTicket(person.fullPhoneNumber)),
  );
  await unwrap(lockSetup().createNetConfigDeviceKey());
  const lock = world.d1Lock(options);
  lock.openAccessPoint();
  world.wifi.join(lock.accessPoint, '');
  return lock;
}

/** The lock has told what it is, and is about to hear of its network. */
async function deliver(netInfo = home, options?: D1LockOptions) {
  const lock = await atLock(options);
  await unwrap(lockSetup().checkNetConfigCommunication());
  return { lock, ...openScreen(DeviceNetConfigPage, { netInfo, unlockPwd: '246810' }) };
}

test('only a lock of the chosen model is set up', async () => {
  await atLock();
  const profileOf = (model: string) => ({
    deviceProfile: catalogue.find(({ DeviceModel }) => DeviceModel === model) ?? {},
  });
  const right = openScreen(IOSConnectAPGuidePage, profileOf('L7/L7X'));
  await right.leads('replace', 'selectNetConfigWifi');
  right.close();

  const wrong = openScreen(IOSConnectAPGuidePage, profileOf('D9'));
  await wrong.shows('当前门锁添加入口错误，请选择正确的设备添加入口');
  await wrong.press('确定');
  await wrong.leads('goBack');
});

test('the header asks the lock once more which networks it hears, and lets it go', async () => {
  const lock = await atLock();
  await unwrap(lockSetup().checkNetConfigCommunication());
  const { wifi } = simulated.world;
  const { press, shows, leads } = openScreen(SelectNetConfigWifiPage, {});
  await shows('Maple Street 12');
  wifi.addNetwork({ ssid: 'Balcony', password: '', rssi: -50, channel: 1 });
  await press('刷新');
  await press('Maple Street 12');
  await shows('Balcony');

  wifi.join('Maple Street 12', 'maple-12');
  await press('刷新');
  await shows(strings('errorMessage.networkError'));
  wifi.join(lock.accessPoint, '');
  await press(strings('common.backTxt'));
  await press('立即退出');
  await leads('reset', ['mainPage']);
  simulated.world.clock.advance(500);
  await waitUntil(() => wifi.deviceNetworks.length === 0);
});

test('a password is long enough, and goes to no network but its own', async () => {
  await atLock();
  await unwrap(lockSetup().checkNetConfigCommunication());
  const { press, write, shows, leads } = openScreen(SelectNetConfigWifiPage, {});
  await write('maple-1');
  await press('下一步');
  await shows('Wi-Fi 密码长度不能小于 8 位');
  await press('Maple Street 12');
  await press('Corner Café');
  await press('下一步');
  await leads('push', 'setUnlockPwd', { netInfo: { SSID: 'Corner Café', authMode: 0, pwd: '' } });
});

test('a wrong password leads back to where it can be changed', async () => {
  const { shows, press, leads } = await deliver({ ...home, pwd: 'maple-13' });
  await shows('Wi-Fi 网络密码错误，请退出重新输入Wi-Fi密码');
  await press('确定');
  await leads('goBack');
});

test('a lock forgets the keys of whoever leaves before it has a network', async () => {
  const { lock, shows, press, leads } = await deliver({ ...home, pwd: 'maple-13' });
  await shows(/密码错误/);
  expect(lock.keys).toBeDefined();
  await press('确定');
  await press(strings('common.backTxt'));
  await press('立即退出');
  await leads('reset', ['mainPage']);
  await waitUntil(() => !lock.keys);
});

test('the keys are saved as soon as the cloud takes them', async () => {
  const { world } = simulated;
  faults(world).set('SAVE_LOCK_KEY_INFO', { status: 503, times: 1 });
  const { lock, shows } = await deliver();
  // Under way, not failed.
  screen.getByRole('progressbar');
  await shows('设备连接 Wi-Fi 网络成功');
  expect(world.account('13800000001').devices).toEqual([lock]);
});

test('who sets up the lock of somebody else learns why they do not get it', async () => {
  const { shows } = await deliver(home, { password: '135790' });
  await shows(/未能添加到您的账号/);
});
