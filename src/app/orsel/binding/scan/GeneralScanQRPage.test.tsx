/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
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
const { WEB_VIEW_TYPE: page } = CONSTANT;
const { appId, platformUrl } = settings;

function scan(code: string) {
  scanner(simulated.world).scan(code);
  return openScreen(GeneralScanQRPage, {});
}

const z3r = buildGeneralQrText('Z3R', '{}');
const pairing = (app: string, key: string) =>
  `${BLE_PAIRING_URL.BLE_PAIRING}?appId=${app}&v=1&name=Ring&mac=0A&model=K1&key=${key}&more=1`;
const device = { v: '1', name: 'Ring', mac: '0A', model: 'K1', key: '$', more: '1' };
/** The code in such a link has been made fit for an address twice. */
const link = (query: string, code = z3r) =>
  `https://any.test/bind-device?${query}&data=${encodeURIComponent(encodeURIComponent(code))}`;

test.each([
  [
    `${ACTIVATE_URL.ACTIVATE}?sn=1&rand=%24&sign=3`,
    { type: page.ACTIVATE_DEVICE, sn: '1', rand: '$', sign: '3' },
  ],
  [
    `${ACTIVATE_URL.REVERSE_ACTIVATE_C}?sn=1&rand=2&sign=3`,
    { type: page.DEACTIVATE_DEVICE, sn: '1', rand: '2', sign: '3' },
  ],
  [pairing(appId, '%24'), { type: page.BLE_PAIRING, extraParams: device }],
  [z3r, { type: page.ADD_DEVICE_RESULT, qrResult: z3r }],
  [link(`m=${appId}&appId=7`), { type: page.ADD_DEVICE_RESULT, qrResult: z3r }],
  [link('m='), { type: page.ADD_DEVICE_RESULT, qrResult: z3r }],
])('%s opens a web page', async (code, params) => {
  await scan(code).leads('replace', 'generalWebviewPage', params);
});

test.each([
  ['bindScanQRLockResultPage', 'J2R', `${platformUrl}/j2?sid=1&uid=520f00&sign=2&data=3`],
  ['bindScanQRLockResultPage', 'P9R', '{"mobile":"","sms":"","sn":"62ab","dId":"","key":""}'],
  ['sanitizerBindResultPage', 'R-M3', `${platformUrl}/sanitizer?t=00?mac=0A?key=1B`],
  ['sanitizerBindResultPage', 'R-M3', buildGeneralQrText('R-M3', 'mac=0A')],
])('%s adds the %s of %s', async (route, model, QRResult) => {
  const deviceProfile = catalogue.find(({ DeviceModel }) => DeviceModel === model);
  await scan(QRResult).leads('replace', route, { deviceProfile, QRResult });
});

const wrongCode = strings('generalScanCodePage.QRCodeErrorPopContent');
const otherApp = strings('bindScanQRLockGuidePage.scanQRNotSupportTitle');
const unsupported = strings('generalScanCodePage.doNotSupportPopContent2');
const ok = strings('common.confirmTxt');
const back = strings('selectDevicePage.resourceLoadFailPopCancelButtonTitle');

test.each([
  [`${ACTIVATE_URL.ACTIVATE}?sn=1&rand=2&sign=null`, wrongCode, back],
  [pairing('7', 'k'), otherApp, ok],
  [pairing(appId, ''), strings('bindScanQRLockGuidePage.bleParingQRParamErrorTitle'), ok],
  [link(`m=7&appId=${appId}`), otherApp, ok],
  [link(`appId=${appId}&appId=${appId}`), otherApp, ok],
  [link('', '%'), wrongCode, ok],
  ['MOVA$02$03$', wrongCode, ok],
  ['mobile, sms, sn, dId and key', wrongCode, ok],
  ['MOVA$01$9$9$9$9', unsupported, ok],
  [buildGeneralQrText('F8C', ''), unsupported, ok],
])('%s leads back', async (code, reason, button) => {
  const { shows, press, steps } = scan(code);
  await shows(reason);
  await press(button);
  expect(steps).toEqual([['goBack']]);
});

test('without the catalogue nothing is added', async () => {
  publishedDocuments(simulated.world).set(appInfo.totalDeviceProfileUrl, []);
  await scan(z3r).shows(strings('selectDevicePage.resourceLoadFailPopContent'));
});

test.each([
  ['what any code says', z3r],
  ['that there was none', ''],
])('who only wants to know learns %s', async (_, code) => {
  const onScanResult = jest.fn();
  scanner(simulated.world).scan(code);
  const { leads, close } = openScreen(GeneralScanQRPage, { scanCodeType: 2, onScanResult });
  await leads('goBack');
  close();
  expect(onScanResult.mock.calls).toEqual([[code]]);
});
