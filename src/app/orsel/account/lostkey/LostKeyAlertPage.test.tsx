/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { strings } from '@orsel/i18n/strings';
import { openScreen } from '@orsel/testing/openScreen';
import { fetchConnectivity } from '@platform/connectivity';
import { PeripheralBleModule } from '@platform/native/PeripheralBleModule';
import { simulatedWorld } from '@simulator/testing';
import { LostKeyAlertPage } from './LostKeyAlertPage';

const simulated = simulatedWorld();

test("closes only by its button, and shows an error if the user's remaining keys can't be deleted", async () => {
  const { press, waitForText, navigationCalls } = openScreen(LostKeyAlertPage, {});
  simulated.world.phone.emit('BackKey', 'press');
  // Waits until the app has handled the back key: the phone's messages arrive in order. An unhandled back key
  // would send the app to the background.
  await fetchConnectivity();
  expect([simulated.world.phone.appState, navigationCalls]).toEqual(['active', []]);

  jest.spyOn(PeripheralBleModule, 'deleteDeviceKey').mockRejectedValueOnce(new Error('busy'));
  await press('我知道了');
  expect(navigationCalls).toEqual([['goBack']]);
  await waitForText(strings('errorMessage.optError'));
});
