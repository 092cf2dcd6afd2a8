/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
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

/** What the user reads where the phone has something to say against what the screen is for. */
test.each<[string, Screen: unknown, words: string | RegExp, (world: World) => unknown]>([
  [
    'the microphone',
    RemoteOptPage,
    strings('common.remoteUnlockMicAuthPopContent'),
    refuse('RECORD_AUDIO'),
  ],
  [
    'Bluetooth',
    BondF8LockPage,
    strings('permissionMessage.noBleConnectPermissionPopContent'),
    refuse('BLUETOOTH_ADVERTISE'),
  ],
  [
    'Bluetooth',
    SanitizerScanBleResultPage,
    strings('sanitizerDeviceDetailPage.getBlePermissionContent'),
    refuse('BLUETOOTH_SCAN'),
  ],
  [
    'its place',
    WifiLockAndroidBindDevicePage,
    /^您尚未开启位置权限/,
    refuse('ACCESS_FINE_LOCATION'),
  ],
  ['hardware for keys', BondGuidePage, /不支持安全数据存储功能/, withoutKeyHardware],
  ['hardware for keys', BondF8LockPage, /不支持安全数据存储功能/, withoutKeyHardware],
])('a phone without %s: %p tells why, and leads back', async (_, Screen, words, prepare) => {
  const { world } = simulated;
  const { card: lockInfo } = await signInWithLock(world);
  prepare(world);
  const params = { lockInfo, deviceProfile: {} };
  const { shows, press, leads } = openScreen(Screen as ComponentType<ScreenProps>, params);
  await shows(words);
  await press(strings('common.cancelTxt'));
  await leads('goBack');
});
