/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { appWide } from '@orsel/appwide/AppWideController';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { strings } from '@orsel/i18n/strings';
import { handleLockMessage } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { openScreen } from '@orsel/testing/openScreen';
import { openStore } from '@orsel/testing/openStore';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { waitUntil } from '@orsel/testing/waitUntil';
import { faults } from '@simulator/cloud/Faults';
import { bluetooth } from '@simulator/phone/Bluetooth';
import { ios } from '@simulator/phone/phoneModels';
import { simulatedWorld } from '@simulator/testing';
import { runInAction } from 'mobx';
import { BondMobilePage } from './BondMobilePage';
import { BondMobilePageStore } from './BondMobilePageStore';

const simulated = simulatedWorld();

// The Bluetooth service is one shared instance, so its message handler is registered once, before
// the first test.
beforeAll(() => PeripheralBleService.getInstance().init(handleLockMessage));

/**
 * The screen starts connecting as soon as it opens. A test that needs a lock, a fault or a phone
 * state from the beginning has to set it before this call.
 */
async function openPage(model: 'B3' | 'D9' = 'D9') {
  const { world } = simulated;
  const account = world.account('13800000001');
  await setCurrentUser(world.signIn(account));
  return {
    world,
    account,
    ...openScreen(BondMobilePage, { deviceProfile: { DeviceModel: model } }),
  };
}

test('lets the user retry if the lock rejects the phone, or if the report to the cloud fails', async () => {
  const lock = simulated.world.lock({ model: 'D9' });
  // Makes the lock reject the first attempt, which begins without a press.
  lock.faults = { bondResult: 1 };
  const { world, waitForText, press, expectNavigation, account } = await openPage();
  await waitForText(strings('bondMobile.bondFailedTitle'));
  // Swaps the faults before the retry: the lock now accepts the phone, and only the report to the
  // cloud fails. That case has its own title and its own retry button.
  lock.faults = {};
  faults(world).set('BOND_SUBMIT_LOCK_INFO', { code: 500 });
  await press(strings('bondMobile.retryTitle'));
  await waitForText(strings('bondMobile.notInAccountTitle'));
  faults(world).clear();
  await press(strings('common.retryTxt'));
  await press(strings('bondMobile.completeTitle'));
  await expectNavigation('goBack');
  // Checks the account itself, not just what the screen says.
  await waitUntil(() => account.hasDevice(lock.serial));
});

test('stops advertising when the app goes to the background or the screen closes', async () => {
  const { world, unmount } = await openPage();
  // A function, so that `waitUntil` reads the current state each time it checks.
  const isAdvertising = () => bluetooth(world).isAdvertising;
  await waitUntil(isAdvertising);
  world.phone.appState = 'background';
  await waitUntil(() => !isAdvertising());
  // Installed while advertising is stopped, so the last recorded call is the start caused by
  // returning to the foreground. The spy still runs the real method.
  const startAdvertising = jest.spyOn(appWide(), 'startAdvertising');
  world.phone.appState = 'active';
  await waitUntil(isAdvertising);
  // `PhoneAdvertising.start` would also stop advertising, so the test waits until it has finished.
  await startAdvertising.mock.results.at(-1)?.value;
  unmount();
  await waitUntil(() => !isAdvertising());
});

test('shows the Bluetooth popup again if Bluetooth is still off when the user returns', async () => {
  const { world } = simulated;
  world.phone.properties = ios;
  bluetooth(world).on = false;
  const { press, waitForText } = await openPage();
  // Deals with the first popup. Without this press, the text awaited at the end could still be
  // that of the first one.
  await press(strings('common.bleNotOpenPopConfirmButtonTitle'));
  world.phone.appState = 'background';
  world.phone.appState = 'active';
  await waitForText(strings('common.bleNotOpenPopContent'));
});

test('explains while offline that the lock will be added to the account later', async () => {
  const { world } = simulated;
  world.lock({ model: 'B3' });
  const { waitForText } = await openPage('B3');
  await waitForText(strings('bondMobile.bondingTitle'));
  // The connection is already under way here, so the phone loses its network between meeting the
  // lock and reporting it.
  world.phone.online = false;
  await waitForText(strings('bondMobile.waitsForNetworkTip'));
});

test("times out if no lock connects, or if the lock doesn't send a result", async () => {
  // Time is frozen before the store opens, so that the store's timeouts run on the fake clock and
  // `fastForward` can skip through them.
  freezeTime();
  const { world } = simulated;
  await setCurrentUser(world.signIn(world.account('13800000001')));
  // Opens the store without its page, because the test changes the focus and calls `onReturn`
  // itself.
  const store = new BondMobilePageStore({ DeviceModel: 'D9' });
  const { popup, unmount } = openStore(store);
  const isAdvertising = () => bluetooth(world).isAdvertising;
  await fastForward(waitUntil(isAdvertising));
  // Another screen covers this one.
  runInAction(() => {
    store.isFocused = false;
  });
  // No lock has connected, so advertising ends by timeout. The popup must not appear while another
  // screen is in front.
  await fastForward(waitUntil(() => !isAdvertising()));
  expect(popup()).toBeUndefined();
  runInAction(() => {
    store.isFocused = true;
    // Returning has to begin a new attempt, which the next wait confirms by seeing the phone
    // advertise again.
    store.onReturn();
  });
  await fastForward(waitUntil(isAdvertising));
  // The same timeout as before, but now the screen is in front, so this time the popup has to
  // appear.
  await fastForward(
    waitUntil(() => popup()?.content === strings('bondMobile.connectTimeoutTitle')),
  );
  // The lock with this serial number connects, but sends no result.
  AppEventBus.emit(EventType.EVENT_TYPE_ON_BOND_LOCK_CONNECTED, '1200000000000001');
  // A connection alone isn't success: without a result from the lock, a further timeout has to end
  // the attempt.
  await fastForward(waitUntil(() => store.state === 'failed'));
  unmount();
  // Ends the use of fake timers, which would otherwise stay in place for code that runs later in
  // this test file.
  jest.useRealTimers();
});
