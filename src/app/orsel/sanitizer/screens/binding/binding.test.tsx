/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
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

const ok = () => strings('common.confirmTxt');

/** Robin, who has a sanitizer already, stands before a new one. */
async function atNewSanitizer(model = 'R-M3') {
  const { account } = await signInWithSanitizer(app.world);
  const sanitizer = addNewSanitizer(app.world, model);
  const deviceProfile = catalogue.find(({ DeviceModel }) => DeviceModel === model) ?? {};
  return { account, sanitizer, deviceProfile };
}

type Home = Awaited<ReturnType<typeof atNewSanitizer>>;
const isRobins = ({ account, sanitizer }: Home) => account.hasDevice(sanitizer.serial);

test('a sanitizer is bound by its code, and goes on to a network over the same link', async () => {
  const home = await atNewSanitizer();
  const { sanitizer, deviceProfile } = home;
  const refreshed = jest.fn();
  app.world.onEnd(AppEventBus.addListener(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE, refreshed));
  const QRResult = getQrCodes(sanitizer).own;
  const { shows, press, leads, close } = openScreen(SanitizerBindResultPage, {
    deviceProfile,
    QRResult,
  });
  await shows(strings('sanitizerBindResultPage.connectToNetworkTip'));
  expect(isRobins(home)).toBe(true);
  await press(ok());
  const deviceInfo = { macAddr: sanitizer.address, deviceModel: 'R-M3' };
  await leads('replace', 'sanitizerSelectWifiListPage', { deviceInfo, isBinding: true });
  close();
  expect([refreshed.mock.calls.length, sanitizer.isAdvertising]).toEqual([1, false]);
});

test('one without a screen is picked from those around, and bound over the link that is open', async () => {
  const home = await atNewSanitizer('R-M2');
  const { sanitizer, deviceProfile } = home;
  sanitizer.accessory.kind = ble.DEVICE_ACCESSORY_TYPE.DAN_JI;
  const around = openScreen(SanitizerScanBleResultPage, { deviceProfile });
  await around.press(strings('sanitizerScanBleResultPage.connectButtonTitle'));
  const { address: deviceMac, localKey } = sanitizer;
  const localAuthKey = localKey.toString('hex').toUpperCase();
  const bindData = { deviceMac, localAuthKey, isActive: 0, activeTime: 0, hadBond: 0 };
  await around.leads('replace', 'sanitizerBindResultPage', { deviceProfile, bindData });
  around.close();
  expect(sanitizer.isAdvertising).toBe(false);

  const { shows, press, leads } = openScreen(SanitizerBindResultPage, { deviceProfile, bindData });
  await shows(strings('sanitizerBindResultPage.authorizeSuccessTitle'));
  await waitUntil(() => sanitizer.isAdvertising);
  await press(strings('common.completeTxt'));
  await leads('goBack');
  expect(isRobins(home)).toBe(true);
});

const wrongCode = 'sanitizerScanQRBindGuidePage.QRCodeErrorPopContent';
const advice = 'sanitizerDeviceDetailPage.connectFailDialogTitle';
const unknown = 'sanitizerBindResultPage.deviceNotRegisteredMsg';

test.each<[string, StringKey, 'working' | 'failed', (home: Home) => string | undefined]>([
  ['a code of something else', wrongCode, 'working', () => 'MOVA$01$name=Robin'],
  [
    'a bar code without a network',
    'errorMessage.networkError',
    'working',
    ({ sanitizer }) => {
      app.world.phone.online = false;
      return getQrCodes(sanitizer).barCode;
    },
  ],
  ['a bar code that nobody knows', unknown, 'failed', () => 'MOVA$01$BAR=123'],
  [
    'a sanitizer out of reach',
    advice,
    'failed',
    ({ sanitizer }) => {
      sanitizer.isInRange = false;
      return undefined;
    },
  ],
  [
    'a link that breaks',
    advice,
    'failed',
    ({ sanitizer }) => {
      sanitizer.faults = { disconnectsAt: 1 };
      return undefined;
    },
  ],
  [
    "somebody else's, who doesn't have it show its code",
    'sanitizerBindResultPage.deviceBindFailedMsg',
    'failed',
    ({ sanitizer }) => {
      sanitizer.isPairing = false;
      return getQrCodes(sanitizer).general;
    },
  ],
  [
    'a cloud that does not know it',
    unknown,
    'failed',
    () => {
      faults(app.world).set('SANITIZER_BIND', { code: 4 });
      return undefined;
    },
  ],
])('a user who fails because of %s learns why', async (_, why, state, prepare) => {
  const home = await atNewSanitizer();
  const { sanitizer, deviceProfile } = home;
  const QRResult = prepare(home) ?? getQrCodes(sanitizer).own;
  freezeTime();
  const store = new SanitizerBindResultPageStore({ deviceProfile, QRResult });
  const { popup, toast, close } = openStore(store);
  app.world.onEnd(close);
  const told = () => [popup()?.headerTitle, popup()?.content, toast()];
  await fastForward(when(() => told().includes(strings(why))));
  expect([store.state, isRobins(home)]).toEqual([state, false]);
});

test('whoever quits in the middle leaves the sanitizer to others', async () => {
  const { sanitizer, deviceProfile } = await atNewSanitizer();
  sanitizer.faults = { silent: true };
  const QRResult = getQrCodes(sanitizer).own;
  const store = new SanitizerBindResultPageStore({ deviceProfile, QRResult });
  const { press, steps, close } = openStore(store);
  await waitUntil(() => !sanitizer.isAdvertising);
  const left = store.leave();
  press(strings('sanitizerBindResultPage.quitBindPopConfirmButtonTitle'));
  await left;
  expect(steps).toEqual([['goBack']]);
  close();
  await waitUntil(() => sanitizer.isAdvertising);
});

test('where no sanitizer is found, the phone can look again', async () => {
  const { sanitizer, deviceProfile } = await atNewSanitizer('R-M2');
  sanitizer.isInRange = false;
  freezeTime();
  const store = new SanitizerScanBleResultPageStore(deviceProfile);
  const { popup, press, close } = openStore(store);
  app.world.onEnd(close);
  const nothing = strings('sanitizerScanBleResultPage.scanNoDevicesTip');
  await fastForward(when(() => popup()?.content === nothing));
  sanitizer.isInRange = true;
  press(strings('sanitizerScanBleResultPage.restartScanTip'));
  await fastForward(when(() => store.devices.length === 1));

  bluetooth(app.world).on = false;
  const why = strings('sanitizerBindResultPage.bleNotOpenPopContent');
  await fastForward(when(() => popup()?.content === why));
});

test('whoever gives up waiting for one sanitizer can pick the next', async () => {
  const { sanitizer: silent, deviceProfile } = await atNewSanitizer('R-M2');
  silent.faults = { silent: true };
  const next = addNewSanitizer(app.world, 'R-M2');
  freezeTime();
  const store = new SanitizerScanBleResultPageStore(deviceProfile);
  const { popup, steps, close } = openStore(store);
  app.world.onEnd(close);
  const pick = async ({ address }: typeof next) => {
    await fastForward(when(() => store.devices.some(({ mac }) => mac === address)));
    return store.connect({ mac: address, manufacturerData: [1, 1] });
  };
  const first = pick(silent);
  // By then the indicator can be left.
  await fastForward(new Promise((resolve) => setTimeout(resolve, 5000)));
  overlayStack.handleBackKey();
  await fastForward(first);
  expect([popup(), steps]).toEqual([undefined, []]);
  await fastForward(pick(next));
  expect(steps).toMatchObject([
    ['replace', 'sanitizerBindResultPage', { bindData: { deviceMac: next.address } }],
  ]);
});
