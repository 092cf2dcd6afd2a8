/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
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
const [standaloneSanitizer] = sampleSanitizers;

// Tiles have Chinese titles: 标准模式 (standard mode), 强力模式 (strong mode), 屏幕 (screen), 底座屏幕 (screen of
// the base) and 设置 (settings).
const isOn = (name: string) =>
  screen.getByRole('switch', { name: new RegExp(name) }).getAttribute('aria-checked') === 'true';

async function open() {
  const setup = await signInWithSanitizer(
    app.world,
    app.world.sanitizer(sanitizerRow(standaloneSanitizer)),
  );
  const { card: deviceInfo, profile: deviceProfile, sanitizer } = setup;
  if (!deviceProfile) {
    throw new Error('The sanitizer has no profile');
  }
  // A table base with its own screen.
  sanitizer.accessory.kind = ble.DEVICE_ACCESSORY_TYPE.R_M3_Ultra;
  const params = { deviceInfo, deviceProfile };
  const {
    press: pressImmediately,
    waitForText,
    navigationCalls,
  } = openScreen(SanitizerDetailPage, params);
  const now = jest.spyOn(performance, 'now');
  /** Advances the time by more than half a second, so that the press doesn't count as a double tap. */
  const press = (name: RegExp) => {
    now.mockReturnValue(performance.now() + 600);
    return pressImmediately(name);
  };
  await waitForText(strings('sanitizerDeviceDetailPage.connectStatusConnected'));
  await waitForText('80%');
  return { sanitizer, deviceInfo, press, pressImmediately, waitForText, navigationCalls };
}

test('changes the mode, keeps a value if the sanitizer refuses, and opens the settings', async () => {
  const { sanitizer, deviceInfo, press, waitForText, navigationCalls } = await open();
  await press(/^强力模式/);
  await waitUntil(() => sanitizer.mode === ble.DEVICE_L5_WORK_MODE_QIANGLI);
  await waitForText(strings('sanitizerDeviceDetailPage.ionicStateStrength'));

  await press(/^屏幕/);
  await waitForText(strings('sanitizerDeviceDetailPage.screenOff'));
  // The sanitizer refuses to change the screen of its base while its own screen is off.
  await press(/^底座屏幕/);
  await waitForText(strings('sanitizerDeviceDetailPage.deviceIsScreening'));
  expect([isOn('^屏幕'), isOn('^底座屏幕')]).toEqual([false, true]);

  await press(/^设置/);
  expect(navigationCalls.at(-1)).toMatchObject([
    'navigate',
    'sanitizerSettingPage',
    { deviceInfo },
  ]);
});

test('ignores a double tap, and ends with the mode that was pressed last', async () => {
  const { sanitizer, press, pressImmediately, waitForText } = await open();
  await press(/^屏幕/);
  await pressImmediately(/^屏幕/);
  await waitForText(strings('sanitizerDeviceDetailPage.screenOff'));
  sanitizer.faults = { delay: 300 };
  await press(/^标准模式/);
  await press(/^强力模式/);
  await waitUntil(() => sanitizer.mode === ble.DEVICE_L5_WORK_MODE_BIAOZHUN);
  await waitUntil(() => sanitizer.mode === ble.DEVICE_L5_WORK_MODE_QIANGLI);
  expect([sanitizer.switches.screen, isOn('^强力模式')]).toEqual([0, true]);
});
