/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { settings } from '@orsel/foundation/settings';
import { strings } from '@orsel/i18n/strings';
import { openScreen } from '@orsel/testing/openScreen';
import { publishedDocuments } from '@simulator/net/publishedDocuments';
import { scanner } from '@simulator/phone/Scanner';
import { appInfo, catalogue } from '@simulator/sample/documents';
import { buildGeneralQrText } from '@simulator/sample/generalQrCode';
import { simulatedWorld } from '@simulator/testing';
import { GeneralScanQRPage } from './GeneralScanQRPage';

const simulated = simulatedWorld();

const { ACTIVATE_URL, BLE_PAIRING_URL } = CONSTANT.APP_DEVELOPER;
const { WEB_VIEW_TYPE: pageType } = CONSTANT;
const { appId, platformUrl } = settings;

/**
 * The scanner gets its text before the screen opens, because the store starts reading as soon as
 * it mounts. The result isn't awaited here, so tests can call the helpers of `openScreen` on it
 * directly.
 */
function scan(code: string) {
  scanner(simulated.world).scan(code);
  return openScreen(GeneralScanQRPage, {});
}

const z3rCode = buildGeneralQrText('Z3R', '{}');
/**
 * `key` is inserted as it is, so callers must encode it themselves: `%24` stands for `$`.
 */
const buildPairingUrl = (app: string, key: string) =>
  `${BLE_PAIRING_URL.BLE_PAIRING}?appId=${app}&v=1&name=Ring&mac=0A&model=K1&key=${key}&more=1`;
/**
 * The parameters expected from a pairing link: each query field except `appId`, decoded and kept
 * as text, so `v` is '1' and not a number.
 */
const pairedDevice = { v: '1', name: 'Ring', mac: '0A', model: 'K1', key: '$', more: '1' };
/** Builds a link that contains the device's code, URL-encoded twice. */
const buildLink = (query: string, code = z3rCode) =>
  `https://any.test/bind-device?${query}&data=${encodeURIComponent(encodeURIComponent(code))}`;

// Covers links that lead straight to a web page and codes that first need a model from the
// catalogue. For a link that wraps a device's code, `qrResult` is the inner code and not the link.
// An empty `m` names no app and doesn't block the link.
test.each([
  [
    `${ACTIVATE_URL.ACTIVATE}?sn=1&rand=%24&sign=3`,
    { type: pageType.ACTIVATE_DEVICE, sn: '1', rand: '$', sign: '3' },
  ],
  [
    `${ACTIVATE_URL.REVERSE_ACTIVATE_C}?sn=1&rand=2&sign=3`,
    { type: pageType.DEACTIVATE_DEVICE, sn: '1', rand: '2', sign: '3' },
  ],
  [buildPairingUrl(appId, '%24'), { type: pageType.BLE_PAIRING, extraParams: pairedDevice }],
  [z3rCode, { type: pageType.ADD_DEVICE_RESULT, qrResult: z3rCode }],
  // `m` takes precedence over `appId`.
  [buildLink(`m=${appId}&appId=7`), { type: pageType.ADD_DEVICE_RESULT, qrResult: z3rCode }],
  [buildLink('m='), { type: pageType.ADD_DEVICE_RESULT, qrResult: z3rCode }],
])('opens a web page for %s', async (code, params) => {
  // `replace` takes the scanner off the stack, so going back from the new page doesn't start
  // another scan.
  await scan(code).expectNavigation('replace', 'generalWebviewPage', params);
});

// Older codes are recognised by the words they contain, and locks are then matched by the start of
// the serial number, ignoring case. In the first row, the 16 characters after `uid=` are
// `520f00&sign=2&da`. The surplus does no harm, since only the prefix is compared. The last two
// rows reach the same screen from an older and a general code.
test.each([
  ['bindScanQRLockResultPage', 'J2R', `${platformUrl}/j2?sid=1&uid=520f00&sign=2&data=3`],
  ['bindScanQRLockResultPage', 'P9R', '{"mobile":"","sms":"","sn":"62ab","dId":"","key":""}'],
  // Sanitizers separate the fields with question marks.
  ['sanitizerBindResultPage', 'R-M3', `${platformUrl}/sanitizer?t=00?mac=0A?key=1B`],
  ['sanitizerBindResultPage', 'R-M3', buildGeneralQrText('R-M3', 'mac=0A')],
])('opens %s to add the model %s with the code %s', async (route, model, QRResult) => {
  // The expected profile comes from the same sample catalogue, so the test also proves that the
  // right model was found and not just the right route.
  const deviceProfile = catalogue.find(({ DeviceModel }) => DeviceModel === model);
  await scan(QRResult).expectNavigation('replace', route, { deviceProfile, QRResult });
});

const wrongCode = strings('generalScanCodePage.QRCodeErrorPopContent');
const otherApp = strings('bindScanQRLockGuidePage.scanQRNotSupportTitle');
const unsupported = strings('generalScanCodePage.doNotSupportPopContent2');
const confirmLabel = strings('common.confirmTxt');
/**
 * Only the activation link's error uses this label. The same text with the other label appears for
 * unreadable device codes, so the button is part of each case.
 */
const returnLabel = strings('selectDevicePage.resourceLoadFailPopCancelButtonTitle');

// The cases fail at different stages: while the link is read, when its app is compared, when the
// text is parsed, and when a model or its screen is looked up. Each stage must end in a popup
// whose button goes back.
test.each([
  // The text "null" counts as a missing value.
  [`${ACTIVATE_URL.ACTIVATE}?sn=1&rand=2&sign=null`, wrongCode, returnLabel],
  [buildPairingUrl('7', 'k'), otherApp, confirmLabel],
  [
    buildPairingUrl(appId, ''),
    strings('bindScanQRLockGuidePage.bleParingQRParamErrorTitle'),
    confirmLabel,
  ],
  [buildLink(`m=7&appId=${appId}`), otherApp, confirmLabel],
  // A repeated `appId` is invalid, even with the right value.
  [buildLink(`appId=${appId}&appId=${appId}`), otherApp, confirmLabel],
  [buildLink('', '%'), wrongCode, confirmLabel],
  // There is no `QR_TYPE` 03.
  ['MOVA$02$03$', wrongCode, confirmLabel],
  // Contains the field names of a lock's code, but isn't JSON.
  ['mobile, sms, sn, dId and key', wrongCode, confirmLabel],
  // The catalogue has no model with these IDs.
  ['MOVA$01$9$9$9$9', unsupported, confirmLabel],
  [buildGeneralQrText('F8C', ''), unsupported, confirmLabel],
])('shows an error for %s and goes back', async (code, reason, button) => {
  const { waitForText, press, navigationCalls } = scan(code);
  await waitForText(reason);
  await press(button);
  // Exactly one step back, and no other screen was opened before it.
  expect(navigationCalls).toEqual([['goBack']]);
});

test('shows an error if the catalogue is empty', async () => {
  // Must happen before the scan, which leads to the request for the catalogue. An empty list has
  // its own message, so that a loading problem isn't reported as an unsupported model.
  publishedDocuments(simulated.world).set(appInfo.totalDeviceProfileUrl, []);
  await scan(z3rCode).waitForText(strings('selectDevicePage.resourceLoadFailPopContent'));
});

// The first column only names the case.
test.each([
  ['the text of any code', z3rCode],
  ['an empty string if the user closes the scanner', ''],
])('with scanCodeType 2, returns %s', async (_, code) => {
  const onScanResult = jest.fn();
  scanner(simulated.world).scan(code);
  const { expectNavigation, unmount } = openScreen(GeneralScanQRPage, {
    scanCodeType: 2,
    onScanResult,
  });
  await expectNavigation('goBack');
  // The page calls `onScanResult` from `componentWillUnmount`, so the result can be checked only
  // after this.
  unmount();
  // Called exactly once, also when the scanner was closed without a code.
  expect(onScanResult.mock.calls).toEqual([[code]]);
});
