/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
import { strings } from '@orsel/i18n/strings';
import { openScreen } from '@orsel/testing/openScreen';
import { robinsSanitizer } from '@orsel/testing/robinsSanitizer';
import { until } from '@orsel/testing/until';
import { sanitizerRow } from '@simulator/sample/devices';
import { sanitizers } from '@simulator/sample/sanitizers';
import { simulatedWorld } from '@simulator/testing';
import { screen } from '@testing-library/react';
import { BleConstant as ble } from '../../logic/BleConstant';
import { SanitizerDetailPage } from './SanitizerDetailPage';

const app = simulatedWorld();
const [alone] = sanitizers;

const isOn = (name: string) =>
  screen.getByRole('switch', { name: new RegExp(name) }).getAttribute('aria-checked') === 'true';

test('the air is seen and the mode changes; what the sanitizer refuses stays as it was', async () => {
  const home = await robinsSanitizer(app.world, app.world.sanitizer(sanitizerRow(alone)));
  const { card: deviceInfo, profile: deviceProfile, sanitizer } = home;
  if (!deviceProfile) {
    throw new Error('The sanitizer has no profile');
  }
  // In a base without a network.
  sanitizer.accessory.kind = ble.DEVICE_ACCESSORY_TYPE.R_M3_Ultra;
  const params = { deviceInfo, deviceProfile };
  const { press, shows, steps } = openScreen(SanitizerDetailPage, params);
  await shows(strings('sanitizerDeviceDetailPage.connectStatusConnected'));
  await shows('80%');
  await press(/^强力模式/);
  await until(() => sanitizer.mode === ble.DEVICE_L5_WORK_MODE_QIANGLI);
  await shows(strings('sanitizerDeviceDetailPage.ionicStateStrength'));

  await press(/^屏幕/);
  await shows(strings('sanitizerDeviceDetailPage.screenOff'));
  await press(/^底座屏幕/);
  await shows(strings('sanitizerDeviceDetailPage.deviceIsScreening'));
  expect([isOn('^屏幕'), isOn('^底座屏幕')]).toEqual([false, true]);

  await press(/^设置/);
  expect(steps.at(-1)).toMatchObject(['navigate', 'sanitizerSettingPage', { deviceInfo }]);
});
