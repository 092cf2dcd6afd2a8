/*
 * Drives the store of the lost-key notice against a simulated phone. The back key must neither
 * navigate nor send the app to the background, while the button goes back at once, and a deletion
 * that fails later must still reach the user.
 */
import { BaseException } from '@orsel/foundation/errors/BaseException';
import { BLEException } from '@orsel/foundation/errors/BLEException';
import { strings } from '@orsel/i18n/strings';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import { openStore } from '@orsel/testing/openStore';
import { currentAppState } from '@platform/appState';
import { fetchConnectivity } from '@platform/connectivity';
import { simulatedWorld } from '@simulator/testing';
import { when } from 'mobx';
import { LostKeyAlertPageStore } from './LostKeyAlertPageStore';

const simulated = simulatedWorld();

test('the notice goes by its button alone, and what fails afterwards is told all the same', async () => {
  const store = new LostKeyAlertPageStore();
  const { steps, toast, close } = openStore(store);
  simulated.world.phone.tell('BackKey', 'press');
  // Any answer comes after the key.
  await fetchConnectivity();
  expect([currentAppState(), steps]).toEqual(['active', []]);

  const failure = new BLEException(BaseException.ERROR_BLE_ERROR);
  // Only the next deletion fails, standing in for a Bluetooth error.
  jest.spyOn(PeripheralBleService.getInstance(), 'deleteDeviceKey').mockRejectedValueOnce(failure);
  store.lostKeyKnow();
  // Checked without waiting in between, which shows that going back doesn't depend on the
  // deletion's result.
  expect(steps).toEqual([['goBack']]);
  close();
  // The store is already closed here, so the message has to appear without its page.
  await when(() => toast() === strings('errorMessage.optError'));
});
