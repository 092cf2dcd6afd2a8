/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { WifiLockAndroidBindDevicePage } from '@orsel/binding/hotspot/WifiLockAndroidBindDevicePage';
import { BondF8LockPage } from '@orsel/binding/keypad/BondF8LockPage';
import { BondGuidePage } from '@orsel/binding/phone/BondGuidePage';
import type { ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { RemoteOptPage } from '@orsel/remoteunlock/monitor/RemoteOptPage';
import { SanitizerScanBleResultPage } from '@orsel/sanitizer/screens/binding/SanitizerScanBleResultPage';
import { openScreen } from '@orsel/testing/openScreen';
import { signInWithLock } from '@orsel/testing/signInWithLock';
import { simulatedWorld } from '@simulator/testing';
import type { World } from '@simulator/world/World';
import type { ComponentType } from 'react';

const simulated = simulatedWorld();

const refuse =
  (name: string) =>
  ({ phone }: World) =>
    phone.refusedPermissions.add(`android.permission.${name}`);

const withoutKeyHardware = ({ phone }: World) => {
  phone.keys.hasSecureHardware = false;
};

test.each<[string, Screen: unknown, text: string | RegExp, (world: World) => unknown]>([
  [
    'access to the microphone',
    RemoteOptPage,
    strings('common.remoteUnlockMicAuthPopContent'),
    refuse('RECORD_AUDIO'),
  ],
  [
    'access to Bluetooth',
    BondF8LockPage,
    strings('permissionMessage.noBleConnectPermissionPopContent'),
    refuse('BLUETOOTH_ADVERTISE'),
  ],
  [
    'access to Bluetooth',
    SanitizerScanBleResultPage,
    strings('sanitizerDeviceDetailPage.getBlePermissionContent'),
    refuse('BLUETOOTH_SCAN'),
  ],
  [
    'access to the location',
    WifiLockAndroidBindDevicePage,
    /^您尚未开启位置权限/,
    refuse('ACCESS_FINE_LOCATION'),
  ],
  ['secure key storage', BondGuidePage, /不支持安全数据存储功能/, withoutKeyHardware],
  ['secure key storage', BondF8LockPage, /不支持安全数据存储功能/, withoutKeyHardware],
])('without %s, %p explains the problem and goes back', async (_, Screen, text, prepare) => {
  const { world } = simulated;
  const { card: lockInfo } = await signInWithLock(world);
  prepare(world);
  const params = { lockInfo, deviceProfile: {} };
  const { waitForText, press, expectNavigation } = openScreen(
    Screen as ComponentType<ScreenProps>,
    params,
  );
  await waitForText(text);
  await press(strings('common.cancelTxt'));
  await expectNavigation('goBack');
});
