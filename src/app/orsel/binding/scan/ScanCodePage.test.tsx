/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { strings } from '@orsel/i18n/strings';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { openScreen } from '@orsel/testing/openScreen';
import { openStore } from '@orsel/testing/openStore';
import { waitUntil } from '@orsel/testing/waitUntil';
import { ios } from '@simulator/phone/phoneModels';
import { scanner } from '@simulator/phone/Scanner';
import { simulatedWorld } from '@simulator/testing';
import { ScanCodePage } from './ScanCodePage';
import { ScanCodePageStore } from './ScanCodePageStore';

const simulated = simulatedWorld();
afterEach(() => jest.useRealTimers());

const openPage = () => {
  const onScanResult = jest.fn();
  return { onScanResult, ...openScreen(ScanCodePage, { onScanResult }) };
};

async function switchToIPhone() {
  simulated.world.phone.properties = ios;
  await simulated.restartApp();
}

test.each([
  ['an Android phone', async () => undefined],
  ['an iPhone', switchToIPhone],
])('returns the scanned text on %s, and nothing if the user leaves', async (_, prepare) => {
  await prepare();
  const scanPage = openPage();
  const { world } = simulated;
  await world.events.next('world', ({ title }) => title === 'The scanner is open');
  scanner(world).scan('MOVA$…');
  await scanPage.expectNavigation('goBack');
  scanPage.unmount();
  expect(scanPage.onScanResult.mock.calls).toEqual([['MOVA$…']]);

  const unusedPage = openPage();
  unusedPage.unmount();
  expect(unusedPage.onScanResult).not.toHaveBeenCalled();
});

test.each([
  ['an Android phone', async () => undefined, 'android.permission.CAMERA'],
  ['an iPhone', switchToIPhone, 'camera'],
])('opens the settings if camera access is denied on %s', async (_, prepare, cameraPermission) => {
  await prepare();
  const { world } = simulated;
  world.phone.refusedPermissions.add(cameraPermission);
  const { waitForText, press, expectNavigation } = openPage();
  await waitForText(strings('permissionMessage.noCameraPermissionPopContent'));
  await press(strings('common.confirmTxt'));
  await expectNavigation('goBack');
  await world.events.next('link');
});

test('stops scanning on an iPhone after a minute', async () => {
  await switchToIPhone();
  freezeTime();
  const store = new ScanCodePageStore();
  const { popup, pressPopupButton, navigationCalls, unmount } = openStore(store);
  await fastForward(waitUntil(() => store.scan.isCameraOn));
  jest.advanceTimersByTime(59_000);
  expect([store.scan.isCameraOn, popup()]).toEqual([true, undefined]);
  await fastForward(waitUntil(() => popup()?.content === strings('scanCodePage.scanTimeoutTip')));
  pressPopupButton(strings('common.backTxt'));
  expect([store.scan.isCameraOn, navigationCalls]).toEqual([false, [['goBack']]]);
  unmount();
});
