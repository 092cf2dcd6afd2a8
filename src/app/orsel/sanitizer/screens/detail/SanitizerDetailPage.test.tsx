/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
import { strings } from '@orsel/i18n/strings';
import { openScreen } from '@orsel/testing/openScreen';
import { signInWithSanitizer } from '@orsel/testing/signInWithSanitizer';
import { waitUntil } from '@orsel/testing/waitUntil';
import { sanitizerRow } from '@simulator/sample/devices';
import { sampleSanitizers } from '@simulator/sample/sanitizers';
import { simulatedWorld } from '@simulator/testing';
import { screen } from '@testing-library/react';
import { BleConstant as ble } from '../../logic/BleConstant';
import { SanitizerDetailPage } from './SanitizerDetailPage';

const app = simulatedWorld();
const [alone] = sampleSanitizers;

const isOn = (name: string) =>
  screen.getByRole('switch', { name: new RegExp(name) }).getAttribute('aria-checked') === 'true';

async function open() {
  const home = await signInWithSanitizer(app.world, app.world.sanitizer(sanitizerRow(alone)));
  const { card: deviceInfo, profile: deviceProfile, sanitizer } = home;
  if (!deviceProfile) {
    throw new Error('The sanitizer has no profile');
  }
  // In a base without a network.
  sanitizer.accessory.kind = ble.DEVICE_ACCESSORY_TYPE.R_M3_Ultra;
  const params = { deviceInfo, deviceProfile };
  const { press: pressAgain, shows, steps } = openScreen(SanitizerDetailPage, params);
  const now = jest.spyOn(performance, 'now');
  /** Half a second after the last press. */
  const press = (name: RegExp) => {
    now.mockReturnValue(performance.now() + 500);
    return pressAgain(name);
  };
  await shows(strings('sanitizerDeviceDetailPage.connectStatusConnected'));
  await shows('80%');
  return { sanitizer, deviceInfo, press, pressAgain, shows, steps };
}

test('the air is seen and the mode changes; what the sanitizer refuses stays as it was', async () => {
  const { sanitizer, deviceInfo, press, shows, steps } = await open();
  await press(/^强力模式/);
  await waitUntil(() => sanitizer.mode === ble.DEVICE_L5_WORK_MODE_QIANGLI);
  await shows(strings('sanitizerDeviceDetailPage.ionicStateStrength'));

  await press(/^屏幕/);
  await shows(strings('sanitizerDeviceDetailPage.screenOff'));
  await press(/^底座屏幕/);
  await shows(strings('sanitizerDeviceDetailPage.deviceIsScreening'));
  expect([isOn('^屏幕'), isOn('^底座屏幕')]).toEqual([false, true]);

  await press(/^设置/);
  expect(steps.at(-1)).toMatchObject(['navigate', 'sanitizerSettingPage', { deviceInfo }]);
});

test('of two taps the second does nothing, and whoever changes their mind gets what they want last', async () => {
  const { sanitizer, press, pressAgain, shows } = await open();
  await press(/^屏幕/);
  await pressAgain(/^屏幕/);
  await shows(strings('sanitizerDeviceDetailPage.screenOff'));
  sanitizer.faults = { delay: 300 };
  await press(/^标准模式/);
  await press(/^强力模式/);
  await waitUntil(() => sanitizer.mode === ble.DEVICE_L5_WORK_MODE_BIAOZHUN);
  await waitUntil(() => sanitizer.mode === ble.DEVICE_L5_WORK_MODE_QIANGLI);
  expect([sanitizer.switches.screen, isOn('^强力模式')]).toEqual([0, true]);
});
