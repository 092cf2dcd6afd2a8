/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { appWide } from '@orsel/appwide/AppWideController';
import { Config } from '@orsel/foundation/session/Config';
import { settings } from '@orsel/foundation/settings';
import { strings } from '@orsel/i18n/strings';
import { handleLockMessage } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { openScreen } from '@orsel/testing/openScreen';
import { openStore } from '@orsel/testing/openStore';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { waitUntil } from '@orsel/testing/waitUntil';
import { endManagement } from '@simulator/devices/lock/atDoor';
import type { LockOptions } from '@simulator/devices/lock/Lock';
import { publishedDocuments } from '@simulator/net/publishedDocuments';
import { bluetooth } from '@simulator/phone/Bluetooth';
import { appInfo, catalogue } from '@simulator/sample/documents';
import { simulatedWorld } from '@simulator/testing';
import { fireEvent, screen } from '@testing-library/react';
import { when } from 'mobx';
import { BondF8LockPage } from './BondF8LockPage';
import { BondF8LockPageStore } from './BondF8LockPageStore';

const simulated = simulatedWorld();
// The service passes messages from locks to this handler. Registering it once is enough for the
// tests here.
beforeAll(() => PeripheralBleService.getInstance().init(handleLockMessage));
afterEach(() => jest.useRealTimers());

const confirmLabel = strings('common.confirmTxt');

/** Opens the screen and lets a lock connect to the phone. */
async function openPage({ model = 'Z6R', ...options }: LockOptions = {}, isSelectLock = true) {
  const { world } = simulated;
  const lock = world.lock({ model, ...options });
  await setCurrentUser(world.signIn(world.account('13800000001')));
  const deviceProfile = catalogue.find(({ DeviceModel }) => DeviceModel === model);
  const page = openScreen(BondF8LockPage, { isSelectLock, deviceProfile });
  // The lock can only find the phone while it advertises, so the simulated clock moves on after
  // that has begun. Two seconds are enough for the lock to connect.
  await waitUntil(() => bluetooth(world).isAdvertising);
  world.clock.advance(2000);
  return { lock, deviceProfile, ...page };
}

/**
 * Waits for the keypad, then clicks the digits one by one. `getByText` throws unless exactly one
 * element shows the digit, so no other element may consist of that digit alone.
 */
async function typePassword(password: string) {
  await screen.findByText(strings('common.lockEnterManageModePopVerifyPasswordTitle'));
  for (const digit of password) {
    fireEvent.click(screen.getByText(digit));
  }
}

test('sets the first password of a new lock, then opens the user selection', async () => {
  const { lock, deviceProfile, waitForText, expectNavigation } = await openPage({ isNew: true });
  // Expects a masked serial number, with the first two and last four characters visible:
  // E400000000000001 would show as E4****0001.
  await waitForText(new RegExp(`${lock.serial.slice(0, 2)}\\*{4}${lock.serial.slice(-4)}`));
  // The keypad also shows a part of the ID of the phone's QEV key.
  await waitForText(simulated.world.phone.keys.certificateId(1).slice(12));
  await typePassword(settings.initialAdminPassword);
  await expectNavigation('replace', 'selectUser', { deviceProfile });
  // Navigation alone would only show that the app was satisfied; this checks that the lock
  // accepted the password too.
  expect(lock.isVerified).toBe(true);
});

// Both cases use a lock that already knows the phone, so only `isSelectLock` decides which screen
// opens.
test.each([
  // 181: the key already exists.
  [true, 'authPhoneResult', { retCode: 181 }],
  [false, 'cardManageHomePage', {}],
])(
  'with isSelectLock = %s and a lock that knows the phone, the app opens %s',
  async (isSelectLock, route, params) => {
    // With an empty catalogue, the app uses the profile of the chosen model.
    publishedDocuments(simulated.world).set(appInfo.totalDeviceProfileUrl, []);
    // An empty catalogue has no model for the serial number, so `handleLockConnected` keeps the
    // profile from the route. That is why the same `deviceProfile` is expected in the navigation.
    const { deviceProfile, expectNavigation } = await openPage({ knowsPhone: true }, isSelectLock);
    await typePassword('135790');
    await expectNavigation('replace', route, { ...params, deviceProfile });
  },
);

// `handleLockConnected` looks at the network when the lock connects. While it is down, the cached
// catalogue yields no match and the chosen F8C stays; once it is up, the loaded catalogue gives
// Z6R.
test.each([
  // Network, whether it is up, expected model
  ['still down', false, 'F8C'],
  ['up again', true, 'Z6R'],
])(
  'chooses a profile without delay after an offline start, with the network %s',
  async (_, isOnline, expectedModel) => {
    // Time is not fast-forwarded in this test, so a choice that had to wait for a timeout would
    // never be made.
    freezeTime();
    const { world } = simulated;
    world.lock({ model: 'Z6R' });
    // After an offline start, the app doesn't know the URL of the catalogue.
    jest.spyOn(Config.getInstance(), 'getAppInfo').mockReturnValue(null);
    world.phone.online = false;
    // The user has chosen the wrong model. Without a network, the app can't correct this choice.
    const deviceProfile = catalogue.find(({ DeviceModel }) => DeviceModel === 'F8C');
    const store = new BondF8LockPageStore({ isSelectLock: true, deviceProfile });
    openStore(store);
    // The store must have noticed the offline state before the network changes. Otherwise the
    // second case would not be a return from offline.
    await waitUntil(() => !store.isNetwork);
    world.phone.online = isOnline;
    await waitUntil(() => store.isNetwork === isOnline && bluetooth(world).isAdvertising);
    world.clock.advance(2000);
    // The profile is chosen before the first command is sent, so from here on it no longer depends
    // on the catalogue request.
    await waitUntil(() => store.lockLogin.hasSentCommand);
    expect(store.lockLogin.deviceProfile?.DeviceModel).toBe(expectedModel);
  },
);

test('stops advertising while the app is in the background, even after Bluetooth is turned on', async () => {
  const { world } = simulated;
  const radio = bluetooth(world);
  radio.on = false;
  await setCurrentUser(world.signIn(world.account('13800000001')));
  const { waitForText } = openScreen(BondF8LockPage, { isSelectLock: true });
  await waitForText(strings('common.bleNotOpenPopContent'));
  const advertise = jest.spyOn(radio, 'advertise');
  world.phone.appState = 'background';
  radio.on = true;
  // `!radio.isAdvertising` is already true before the store reacts to Bluetooth. Requiring a call
  // first proves that advertising was attempted and then stopped.
  await waitUntil(() => advertise.mock.calls.length > 0 && !radio.isAdvertising);
  // Installed before the app becomes active, so that the spy records the call whose promise is
  // awaited below.
  const startAdvertising = jest.spyOn(appWide(), 'startAdvertising');
  world.phone.appState = 'active';
  await waitUntil(() => radio.isAdvertising);
  // `PhoneAdvertising.start` would also stop advertising, so the test waits until it has finished.
  await startAdvertising.mock.results.at(-1)?.value;
  world.phone.appState = 'background';
  await waitUntil(() => !radio.isAdvertising);
});

test('enables the engineer mode after three quick taps on the picture', async () => {
  const { deviceProfile, waitForText, expectNavigation } = await openPage();
  const [picture] = screen.getAllByRole('presentation');
  // The check comes before each tap, so the message must still be absent after the first and
  // second. The tap's number in the array shows in a failure which one went wrong.
  for (const tap of [1, 2, 3]) {
    expect([tap, screen.queryByText('已启用工程模式')]).toEqual([tap, null]);
    fireEvent.click(picture as HTMLElement);
  }
  await waitForText('已启用工程模式');
  await typePassword('135790');
  // `openPage` sets `isSelectLock` to true by default, for which the tests above expect other
  // routes. Opening this one shows the effect of the engineer mode.
  await expectNavigation('replace', 'cardManageHomePage', { deviceProfile });
});

test('disconnects from the lock after five wrong passwords', async () => {
  const { lock, press, waitForText, expectNavigation } = await openPage();
  // Runs four times, each with the ordinary error. The fifth attempt, after the loop, must show
  // the message about the limit instead.
  for (let tries = 1; tries < 5; tries += 1) {
    await typePassword('000000');
    await waitForText(strings('bondF8Lock.passwordErrorTitle'));
    await press(confirmLabel);
  }
  await typePassword('000000');
  await waitForText(strings('bondF8Lock.passwordErrorLimitTitle'));
  await press(confirmLabel);
  await expectNavigation('reset', ['mainPage']);
  simulated.world.clock.advance(1000);
  await waitUntil(() => !lock.isConnected);
});

test("closes if the lock doesn't answer, or earlier if the user presses back", async () => {
  // The lock still connects, but gives no answers, so both stores below get stuck at the same
  // point.
  simulated.world.lock({ model: 'Z6R' }).faults = { silent: true };
  freezeTime();
  const cancelled = openStore(new BondF8LockPageStore({}));
  /** Repeated by `waitUntil`, because the back key only works while the loading indicator shows. */
  const pressBack = () => {
    cancelled.screen.onSuperBackClicked();
    return cancelled.navigationCalls.length > 0;
  };
  await fastForward(waitUntil(pressBack));
  // Leaving with the back key goes to the main page without any message, unlike the timeout tested
  // next.
  expect([cancelled.navigationCalls, cancelled.popup()]).toEqual([
    [['reset', ['mainPage']]],
    undefined,
  ]);
  cancelled.unmount();

  const { popup, pressPopupButton, navigationCalls, unmount } = openStore(
    new BondF8LockPageStore({}),
  );
  await fastForward(when(() => popup()?.content === strings('bondF8Lock.communicationErrorTitle')));
  pressPopupButton(confirmLabel);
  // Time is still frozen, so the short delay between pressing the button and the navigation has to
  // be run by hand.
  jest.advanceTimersByTime(200);
  expect(navigationCalls).toEqual([['reset', ['mainPage']]]);
  unmount();
});

test('asks for confirmation when the back key is pressed on the keypad', async () => {
  const { lock, press, waitForText, expectNavigation } = await openPage();
  // Only part of a password, so the lock has nothing to verify when the back key is pressed.
  await typePassword('13');
  simulated.world.phone.emit('BackKey', 'press');
  await waitForText(strings('bondF8Lock.exitTip'));
  await press(confirmLabel);
  await expectNavigation('reset', ['mainPage']);
  expect(lock.isVerified).toBe(false);
});

test('shows a message and goes back when the lock ends management mode', async () => {
  const { lock, waitForText, press, expectNavigation, unmount } = await openPage();
  await waitForText(strings('common.lockEnterManageModePopVerifyPasswordTitle'));
  endManagement(lock);
  await waitForText(strings('bondF8Lock.disconnectTitle'));
  await press(confirmLabel);
  // Here the app goes back one screen, whereas a missing answer or too many wrong passwords reset
  // it to the main page.
  await expectNavigation('goBack');
  unmount();
});

test('starts advertising when Bluetooth is turned on, and stops when the screen closes', async () => {
  const { world } = simulated;
  bluetooth(world).on = false;
  const lock = world.lock({ model: 'Z6R' });
  const { press, unmount } = openScreen(BondF8LockPage, { isSelectLock: true });
  // Installed while Bluetooth is still off, so that it records the start triggered by the popup's
  // button.
  const startAdvertising = jest.spyOn(appWide(), 'startAdvertising');
  await press(strings('common.bleNotOpenPopConfirmButtonTitle'));
  await waitUntil(() => bluetooth(world).isAdvertising);
  // `PhoneAdvertising.start` would also stop advertising, so the test waits until it has finished.
  await startAdvertising.mock.results.at(-1)?.value;
  unmount();
  await waitUntil(() => !bluetooth(world).isAdvertising);
  // Longer than the two seconds in which `openPage` gets a lock connected, so a phone that still
  // advertised would have been found.
  world.clock.advance(5000);
  expect(lock.isConnected).toBe(false);
});
