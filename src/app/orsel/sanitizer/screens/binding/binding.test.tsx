/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { overlayStack } from '@orsel/framework/overlay/overlayStack';
import { type StringKey, strings } from '@orsel/i18n/strings';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { openScreen } from '@orsel/testing/openScreen';
import { openStore } from '@orsel/testing/openStore';
import { signInWithSanitizer } from '@orsel/testing/signInWithSanitizer';
import { waitUntil } from '@orsel/testing/waitUntil';
import { faults } from '@simulator/cloud/Faults';
import { addNewSanitizer, getQrCodes } from '@simulator/devices/sanitizer/newSanitizer';
import { bluetooth } from '@simulator/phone/Bluetooth';
import { catalogue } from '@simulator/sample/documents';
import { simulatedWorld } from '@simulator/testing';
import { when } from 'mobx';
import { BleConstant as ble } from '../../logic/BleConstant';
import { SanitizerBindResultPage } from './SanitizerBindResultPage';
import { SanitizerBindResultPageStore } from './SanitizerBindResultPageStore';
import { SanitizerScanBleResultPage } from './SanitizerScanBleResultPage';
import { SanitizerScanBleResultPageStore } from './SanitizerScanBleResultPageStore';

const app = simulatedWorld();
afterEach(() => jest.useRealTimers());

const confirmText = () => strings('common.confirmTxt');

async function addUnboundSanitizer(model = 'R-M3') {
  const { account } = await signInWithSanitizer(app.world);
  const sanitizer = addNewSanitizer(app.world, model);
  const deviceProfile = catalogue.find(({ DeviceModel }) => DeviceModel === model) ?? {};
  return { account, sanitizer, deviceProfile };
}

type Setup = Awaited<ReturnType<typeof addUnboundSanitizer>>;
const isBoundToUser = ({ account, sanitizer }: Setup) => account.hasDevice(sanitizer.serial);

test('binds a sanitizer by its QR code, and keeps the connection for the Wi-Fi setup', async () => {
  const setup = await addUnboundSanitizer();
  const { sanitizer, deviceProfile } = setup;
  const refreshed = jest.fn();
  app.world.onEnd(AppEventBus.addListener(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE, refreshed));
  const QRResult = getQrCodes(sanitizer).own;
  const { waitForText, press, expectNavigation, unmount } = openScreen(SanitizerBindResultPage, {
    deviceProfile,
    QRResult,
  });
  await waitForText(strings('sanitizerBindResultPage.connectToNetworkTip'));
  expect(isBoundToUser(setup)).toBe(true);
  await press(confirmText());
  const deviceInfo = { macAddr: sanitizer.address, deviceModel: 'R-M3' };
  await expectNavigation('replace', 'sanitizerSelectWifiListPage', { deviceInfo, isBinding: true });
  unmount();
  // A connected sanitizer doesn't advertise.
  expect([refreshed.mock.calls.length, sanitizer.isAdvertising]).toEqual([1, false]);
});

test('finds a sanitizer without a screen, and binds it over the same connection', async () => {
  const setup = await addUnboundSanitizer('R-M2');
  const { sanitizer, deviceProfile } = setup;
  // Without an accessory (`DAN_JI`), there is no Wi-Fi setup after binding.
  sanitizer.accessory.kind = ble.DEVICE_ACCESSORY_TYPE.DAN_JI;
  const scanScreen = openScreen(SanitizerScanBleResultPage, { deviceProfile });
  await scanScreen.press(strings('sanitizerScanBleResultPage.connectButtonTitle'));
  const { address: deviceMac, localKey } = sanitizer;
  const localAuthKey = localKey.toString('hex').toUpperCase();
  const bindData = { deviceMac, localAuthKey, isActive: 0, activeTime: 0, hadBond: 0 };
  await scanScreen.expectNavigation('replace', 'sanitizerBindResultPage', {
    deviceProfile,
    bindData,
  });
  scanScreen.unmount();
  expect(sanitizer.isAdvertising).toBe(false);

  const { waitForText, press, expectNavigation } = openScreen(SanitizerBindResultPage, {
    deviceProfile,
    bindData,
  });
  await waitForText(strings('sanitizerBindResultPage.authorizeSuccessTitle'));
  await waitUntil(() => sanitizer.isAdvertising);
  await press(strings('common.completeTxt'));
  await expectNavigation('goBack');
  expect(isBoundToUser(setup)).toBe(true);
});

const invalidCodeKey = 'sanitizerScanQRBindGuidePage.QRCodeErrorPopContent';
const unreachableKey = 'sanitizerDeviceDetailPage.connectFailDialogTitle';
const notRegisteredKey = 'sanitizerBindResultPage.deviceNotRegisteredMsg';

// After the name: the text shown, the store's state, and a function that returns the QR code to scan, or
// undefined for the one on the sanitizer's screen. If the code can't be read, the screen closes and the state
// stays `working`.
test.each<[string, StringKey, 'working' | 'failed', (setup: Setup) => string | undefined]>([
  ['an invalid QR code', invalidCodeKey, 'working', () => 'MOVA$01$name=Robin'],
  [
    'a missing network',
    'errorMessage.networkError',
    'working',
    ({ sanitizer }) => {
      app.world.phone.online = false;
      return getQrCodes(sanitizer).barCode;
    },
  ],
  ['an unknown bar code', notRegisteredKey, 'failed', () => 'MOVA$01$BAR=123'],
  [
    'a sanitizer out of range',
    unreachableKey,
    'failed',
    ({ sanitizer }) => {
      sanitizer.isInRange = false;
      return undefined;
    },
  ],
  [
    'a lost connection',
    unreachableKey,
    'failed',
    ({ sanitizer }) => {
      sanitizer.faults = { commandsUntilDisconnect: 1 };
      return undefined;
    },
  ],
  [
    'a sanitizer that is not in pairing mode',
    'sanitizerBindResultPage.deviceBindFailedMsg',
    'failed',
    ({ sanitizer }) => {
      sanitizer.isPairing = false;
      // This code doesn't contain the sanitizer's key, which is only available in pairing mode.
      return getQrCodes(sanitizer).general;
    },
  ],
  [
    'a sanitizer that the cloud does not know',
    notRegisteredKey,
    'failed',
    () => {
      faults(app.world).set('SANITIZER_BIND', { code: 4 });
      return undefined;
    },
  ],
])('shows the reason if binding fails because of %s', async (_, textKey, state, prepare) => {
  const setup = await addUnboundSanitizer();
  const { sanitizer, deviceProfile } = setup;
  const QRResult = prepare(setup) ?? getQrCodes(sanitizer).own;
  freezeTime();
  const store = new SanitizerBindResultPageStore({ deviceProfile, QRResult });
  const { popup, toast, unmount } = openStore(store);
  app.world.onEnd(unmount);
  const shownTexts = () => [popup()?.headerTitle, popup()?.content, toast()];
  await fastForward(when(() => shownTexts().includes(strings(textKey))));
  expect([store.state, isBoundToUser(setup)]).toEqual([state, false]);
});

test('disconnects from the sanitizer if the user quits while binding', async () => {
  const { sanitizer, deviceProfile } = await addUnboundSanitizer();
  sanitizer.faults = { silent: true };
  const QRResult = getQrCodes(sanitizer).own;
  const store = new SanitizerBindResultPageStore({ deviceProfile, QRResult });
  const { pressPopupButton, navigationCalls, unmount } = openStore(store);
  await waitUntil(() => !sanitizer.isAdvertising);
  const leaving = store.leave();
  pressPopupButton(strings('sanitizerBindResultPage.quitBindPopConfirmButtonTitle'));
  await leaving;
  expect(navigationCalls).toEqual([['goBack']]);
  unmount();
  await waitUntil(() => sanitizer.isAdvertising);
});

test('scans again after finding no sanitizer, and shows that Bluetooth was turned off', async () => {
  const { sanitizer, deviceProfile } = await addUnboundSanitizer('R-M2');
  sanitizer.isInRange = false;
  freezeTime();
  const store = new SanitizerScanBleResultPageStore(deviceProfile);
  const { popup, pressPopupButton, unmount } = openStore(store);
  app.world.onEnd(unmount);
  const nothingFoundText = strings('sanitizerScanBleResultPage.scanNoDevicesTip');
  await fastForward(when(() => popup()?.content === nothingFoundText));
  sanitizer.isInRange = true;
  pressPopupButton(strings('sanitizerScanBleResultPage.restartScanTip'));
  await fastForward(when(() => store.devices.length === 1));

  bluetooth(app.world).on = false;
  const bluetoothOffText = strings('sanitizerBindResultPage.bleNotOpenPopContent');
  await fastForward(when(() => popup()?.content === bluetoothOffText));
});

test('connects to another sanitizer after the user cancels the first attempt', async () => {
  const { sanitizer: silentSanitizer, deviceProfile } = await addUnboundSanitizer('R-M2');
  silentSanitizer.faults = { silent: true };
  const otherSanitizer = addNewSanitizer(app.world, 'R-M2');
  freezeTime();
  const store = new SanitizerScanBleResultPageStore(deviceProfile);
  const { popup, navigationCalls, unmount } = openStore(store);
  app.world.onEnd(unmount);
  const select = async ({ address }: typeof otherSanitizer) => {
    await fastForward(when(() => store.devices.some(({ mac }) => mac === address)));
    return store.connect({ mac: address, manufacturerData: [1, 1] });
  };
  const first = select(silentSanitizer);
  // The user can dismiss the loading indicator after three seconds.
  await fastForward(new Promise((resolve) => setTimeout(resolve, 5000)));
  overlayStack.handleBackKey();
  await fastForward(first);
  expect([popup(), navigationCalls]).toEqual([undefined, []]);
  await fastForward(select(otherSanitizer));
  expect(navigationCalls).toMatchObject([
    ['replace', 'sanitizerBindResultPage', { bindData: { deviceMac: otherSanitizer.address } }],
  ]);
});
