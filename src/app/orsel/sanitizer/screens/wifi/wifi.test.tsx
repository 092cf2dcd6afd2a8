/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { strings } from '@orsel/i18n/strings';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { openScreen } from '@orsel/testing/openScreen';
import { openStore } from '@orsel/testing/openStore';
import { signInWithSanitizer } from '@orsel/testing/signInWithSanitizer';
import { unwrap } from '@orsel/testing/unwrap';
import { waitUntil } from '@orsel/testing/waitUntil';
import { simulatedWorld } from '@simulator/testing';
import { act, screen } from '@testing-library/react';
import { BleConstant as ble } from '../../logic/BleConstant';
import { sanitizers } from '../../logic/SanitizerLocalController';
import { sanitizerManagement } from '../../logic/SanitizerManagement';
import { SanitizerReturnCode } from '../../logic/SanitizerReturnCode';
import { SanitizerSelectWifiListPage } from './SanitizerSelectWifiListPage';
import { SanitizerSelectWifiListPageStore } from './SanitizerSelectWifiListPageStore';
import { SanitizerWiFiSetPage } from './SanitizerWiFiSetPage';

const app = simulatedWorld();
// Restores the real clock after a test that froze it, so that waits in the next test can end.
afterEach(() => {
  jest.useRealTimers();
});
const text = (name: 'connectButtonTitle' | 'connectFailedMsg' | 'connectSuccessMsg') =>
  strings(`sanitizerWiFiListPage.${name}`);

interface Options {
  /** True for a new sanitizer. */
  isBinding: boolean;
}

/**
 * Brings the Bluetooth connection to the point where the Wi-Fi screens can send commands: it
 * connects first and then authenticates. The returned `params` are the route parameters of the
 * list screen.
 */
async function connectToSanitizer({ isBinding }: Options) {
  const { card, profile, sanitizer } = await signInWithSanitizer(app.world);
  // Without a network at the start, any network found on the accessory later must come from the
  // test's own attempt to join.
  if (isBinding) {
    sanitizer.accessory.network = undefined;
  }
  await unwrap(sanitizers().connectOverBle(card.macAddr, profile));
  await unwrap(sanitizers().authenticateOverBle(card));
  const { macAddr, deviceModel } = card;
  const deviceInfo = { macAddr, deviceModel };
  return { sanitizer, card, params: { deviceInfo, isBinding } };
}

/**
 * Tests that have to prepare something between connecting and opening the screen call
 * `connectToSanitizer` themselves.
 */
async function open(options: Options) {
  const { params, ...setup } = await connectToSanitizer(options);
  return { ...setup, ...openScreen(SanitizerSelectWifiListPage, params) };
}

/**
 * Makes the accessory count as online through the cloud. The device info is set first, and then a
 * successful answer is delivered as if it had come over MQTT.
 */
function allowRemoteManagement(card: CardDeviceInfoModel) {
  sanitizers().setDeviceInfo(card);
  sanitizers().setAccessoryOnline(true);
  sanitizerManagement.onReceiveAccessoryData({
    cmd: ble.ACCESSORY_MSG_CMD.DEV_2_APP_REQUEST_SUCCESSFUL,
    value: '',
    deviceId: card.extData.attach?.deviceId,
    msgType: ble.MSG_TYPE.MQTT,
  });
  // Checks the precondition. With an offline accessory, the screen would close after a
  // disconnection anyway, and the test would prove nothing about the cloud.
  expect(sanitizers().getAccessoryOnline()).toBe(true);
}

const buttonTexts = () =>
  screen.getAllByRole('button').map(({ textContent }) => textContent?.trim());

test('connects the accessory of a new sanitizer to a Wi-Fi network', async () => {
  const { sanitizer, press, typeText, waitForText } = await open({ isBinding: true });
  await waitForText('Library');
  // Compares the order too: the networks come first and the button for manual entry last.
  expect(buttonTexts()).toEqual([
    ...['Maple Street 12', 'Corner Café', '梧桐里', 'Library'],
    strings('sanitizerWiFiListPage.manualAddWifiTitle'),
  ]);
  await press('梧桐里');
  await typeText('wrong');
  await press(text('connectButtonTitle'));
  await waitForText(text('connectFailedMsg'));
  // The failed attempt must leave the accessory without a network, so the success below can only
  // come from the open network.
  expect(sanitizer.accessory.network).toBeUndefined();

  // An open network needs no password.
  await press('Corner Café');
  await waitForText(text('connectSuccessMsg'));
  expect(sanitizer.accessory.network?.ssid).toBe('Corner Café');
  // A late confirmation of the command (`dataType` 0) doesn't change the result.
  act(() =>
    AppEventBus.emit('onReceiveData', {
      cmd: ble.CMD_SEND_WIFI_INFO_ACK,
      data: { retCode: 0, dataType: 0, result: 0 },
      msgType: ble.MSG_TYPE.BLE,
    }),
  );
  const connected = strings('sanitizerDeviceDetailPage.connectStatusConnected');
  // This is an assertion, because `getByRole` throws unless exactly one button matches. Its name
  // has to start with the text for "connected" and contain the network's name later.
  screen.getByRole('button', { name: new RegExp(`^${connected}.*Corner Café`) });
});

test('searches for networks again when the user presses the retry button after a failure', async () => {
  const { sanitizer, params } = await connectToSanitizer({ isBinding: true });
  // The fault can't be set before the screen opens, because it would then hit an earlier command
  // instead of the request for the list.
  const stop = AppEventBus.addListener('onReceiveData', ({ cmd }) => {
    if (cmd === ble.CMD_GET_DEVICE_WIFI_INFO_ACK) {
      // Removing the listener at the first match keeps it from setting the fault again after the
      // retry.
      stop();
      // The next command requests the list.
      sanitizer.faults = { refusesNextCommand: true };
    }
  });
  const { press, waitForText } = openScreen(SanitizerSelectWifiListPage, params);
  await waitForText(strings('sanitizerWiFiListPage.getWifiListFailedMsg'));
  await press(strings('common.confirmTxt'));
  await press(strings('common.retryTxt'));
  await waitForText('Library');
});

/**
 * Runs the store of the list screen without its page, so that tests can call `join` directly and
 * await it. It returns only after the networks have been read, so faults that a test sets
 * afterwards can't disturb that step.
 */
async function openWifiListStore() {
  const { sanitizer, params } = await connectToSanitizer({ isBinding: true });
  const store = new SanitizerSelectWifiListPageStore(params);
  const { toast, unmount } = openStore(store);
  app.world.onEnd(unmount);
  await waitUntil(() => store.networks !== undefined);
  return { sanitizer, store, toast };
}

test('waits while the accessory is still joining the network', async () => {
  const { sanitizer, store, toast } = await openWifiListStore();
  // Not awaited yet, because the pending answer below has to arrive while the accessory is still
  // joining.
  const joining = store.join({ hotSpotName: 'Corner Café', hotSpotPwd: '', authMode: 0 });
  await waitUntil(() => sanitizer.accessory.isJoining);
  // An extra answer which says that joining hasn't finished. The store has to keep waiting after
  // it until the simulated accessory reports the real result.
  AppEventBus.emit('onReceiveData', {
    cmd: ble.CMD_SEND_WIFI_INFO_ACK,
    data: { retCode: SanitizerReturnCode.WIFI_JOIN_PENDING, dataType: 1, result: 1 },
    msgType: ble.MSG_TYPE.BLE,
  });
  await joining;
  expect(toast()).toBe(text('connectSuccessMsg'));
});

test('shows an error if the accessory does not answer', async () => {
  const { sanitizer, store, toast } = await openWifiListStore();
  // Time is frozen only after the setup, whose waits don't run through `fastForward`. From here
  // on, the timeout passes without a real wait.
  freezeTime();
  sanitizer.faults = { silent: true };
  await fastForward(store.join({ hotSpotName: 'Library', hotSpotPwd: '', authMode: 0 }));
  expect(toast()).toBe(text('connectFailedMsg'));
});

test('lets the user correct the password of a hidden network', async () => {
  const { press, waitForText, navigationCalls } = await open({ isBinding: true });
  await waitForText('Library');
  await press(strings('sanitizerWiFiListPage.manualAddWifiTitle'));
  // The latest navigation call opened the form. Its third element holds the route parameters, with
  // the list screen's own `join`.
  const [, , params] = navigationCalls.at(-1) as ['navigate', string, { join: () => unknown }];
  // The mock records the call and still passes it on, so the list screen really tries to join and
  // reports the failure.
  const join = jest.fn(params.join);
  const form = openScreen(SanitizerWiFiSetPage, { join });
  const namePlaceholder = strings('sanitizerWiFiSetPage.networkNameInputPlaceholder');
  // Pressed with an empty name first. This must not call `join`, which the exact list of calls
  // further down confirms.
  await form.press(strings('common.completeTxt'));
  // The error for a missing name has the same text as the placeholder.
  await form.waitForText(namePlaceholder);
  await form.typeText('Attic', namePlaceholder);
  await form.typeText('attic-88', strings('sanitizerWiFiSetPage.passwordInputPlaceholder'));
  await form.press(strings('common.completeTxt'));
  // The form has to be gone before the last query, because its own password field also contains
  // 'attic-88' and would match.
  form.unmount();
  const network = { hotSpotName: 'Attic', hotSpotPwd: 'attic-88', authMode: 1 };
  // Exactly one call is expected, and `authMode` is 1 because a password was entered.
  expect(join.mock.calls).toEqual([[network]]);
  await waitForText(text('connectFailedMsg'));
  // After the failure, the hidden network can be pressed by its name, and its password is filled
  // in again for correction.
  await press('Attic');
  await screen.findByDisplayValue('attic-88');
});

test('reuses the saved password of the current network without showing it, and closes when Bluetooth disconnects', async () => {
  const { sanitizer, card, press, waitForText, expectNavigation } = await open({
    isBinding: false,
  });
  await waitForText('Library');
  const [currentNetwork] = screen.getAllByRole('button', { name: 'Maple Street 12' });
  // `getAllByRole` throws if there is no match, so `?.` is only needed for the type.
  currentNetwork?.click();
  const field = await screen.findByPlaceholderText(
    strings('sanitizerWiFiListPage.passwordInputPlaceholder'),
  );
  // The field stays empty although a password is saved. Connecting without typing anything must
  // still succeed.
  expect(field).toHaveProperty('value', '');
  await press(text('connectButtonTitle'));
  await waitForText(text('connectSuccessMsg'));
  expect(sanitizer.accessory.network?.ssid).toBe('Maple Street 12');

  // The screen closes although remote management is allowed, because the accessory loses its connection to
  // the cloud when it changes its network.
  allowRemoteManagement(card);
  sanitizer.isInRange = false;
  sanitizer.closeConnection();
  await waitForText(strings('common.bleDisconnectErrorMsg'));
  await press(strings('common.confirmTxt'));
  await expectNavigation('goBack');
});

test('closes when the sanitizer is removed from its accessory', async () => {
  const { sanitizer, waitForText, expectNavigation } = await open({ isBinding: false });
  await waitForText('Library');
  // The kind has to change before `notifyChange`, so that the change is already in place when the
  // sanitizer reports it. The test presses no button: the screen has to close by itself.
  sanitizer.accessory.kind = ble.DEVICE_ACCESSORY_TYPE.DAN_JI;
  sanitizer.notifyChange();
  await expectNavigation('goBack');
});
