/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { strings } from '@orsel/i18n/strings';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { openScreen } from '@orsel/testing/openScreen';
import { openStore } from '@orsel/testing/openStore';
import { signInAndLoadCard } from '@orsel/testing/signInAndLoadCard';
import { faults } from '@simulator/cloud/Faults';
import { getGeneralLock } from '@simulator/devices/general/generalLocks';
import { buildSmsBindingUrl } from '@simulator/devices/lock/smsBinding';
import { catalogue } from '@simulator/sample/documents';
import { buildGeneralQrText } from '@simulator/sample/generalQrCode';
import { simulatedWorld } from '@simulator/testing';
import { screen } from '@testing-library/react';
import { when } from 'mobx';
import { BindScanQRLockResultPage } from './BindScanQRLockResultPage';
import { BindScanQRLockResultPageStore } from './BindScanQRLockResultPageStore';
import type { LockCodeError } from './parseLockCode';

/**
 * Holds the simulated locks, accounts, cloud and phone that the tests below change.
 */
const app = simulatedWorld();
// This also runs after a failed test, so fake timers can't leak into the next one.
afterEach(() => jest.useRealTimers());

/**
 * Names below `bindScanQRLockResultPage` in the string table. Including `LockCodeError` lets the
 * tables below name a parser error directly as the expected message.
 */
type TextKey =
  | LockCodeError
  | 'repeatAddTitle'
  | 'deviceNotActiveTitle'
  | 'lockAddFailedTitle'
  | 'sendCodeSuccessTitle'
  | 'checkingBindResultTitle';
const text = (name: TextKey) => strings(`bindScanQRLockResultPage.${name}`);
const confirmLabel = strings('common.confirmTxt');

/**
 * Throws for an unknown model, so that a mistyped name fails during setup and not later as a
 * missing profile.
 */
function profileOf(model: string): DeviceProfile {
  const profile = catalogue.find(({ DeviceModel }) => DeviceModel === model);
  if (!profile) {
    throw new Error(`No model ${model}`);
  }
  return profile;
}

/**
 * Prepares a new lock for a user who already has another lock. On a Z3R, the user types the code. A W7
 * receives the code automatically. `enterCode` simulates both cases.
 */
async function setUpNewLock(model = 'Z3R') {
  const { account, generalLock: knownLock, user } = createLockOwner(app.world, 'H1R');
  await signInAndLoadCard(user, knownLock.deviceId);
  const generalLock = getGeneralLock(app.world.lock({ model, isNew: true }));
  // Parsed, so that a test can change single fields before it builds the QR text again.
  const code = JSON.parse(generalLock.binding?.getQrText(account) ?? '');
  return { account, knownLock, generalLock, code, deviceProfile: profileOf(model) };
}

// Follows the manual path: the page shows the code, the user confirms that it was typed, and the
// name prompt opens once the lock is bound.
test('adds a lock after its code was typed, and saves the chosen name', async () => {
  const { account, generalLock, code, deviceProfile } = await setUpNewLock();
  const QRResult = buildGeneralQrText('Z3R', JSON.stringify(code));
  const { waitForText, press, typeText, navigationCalls, expectNavigation } = openScreen(
    BindScanQRLockResultPage,
    {
      deviceProfile,
      QRResult,
    },
  );
  await waitForText(code.sms);
  // The lock gets the code before the button is pressed, so the status poll that the button starts
  // can find it bound.
  generalLock.binding?.enterCode();
  await press(strings('bindScanQRLockResultPage.inputCompletedTitle'));
  await waitForText('请输入自定义设备名称');
  // A single space counts as no name, so the prompt asks for one again.
  await typeText(' ');
  await press(confirmLabel);
  await waitForText('请输入设备名称');
  // This text has 21 characters, one more than the limit.
  await typeText('a name longer than 20');
  await press(confirmLabel);
  await waitForText('设备名称最大支持20个字符');

  // Only the first save fails. The prompt must stay open with the typed name, so the second press
  // of the button succeeds without typing again.
  faults(app.world).set('SET_LOCK_DISPLAY_NAME', { code: 7, times: 1 });
  await typeText('Back door');
  await press(confirmLabel);
  await waitForText(strings('errorMessage.ERROR_UPDATE_LOCK_REMARKS_ERROR'));
  // A failed save after a confirmed name must not leave the page.
  expect(navigationCalls).toEqual([]);
  await press(confirmLabel);
  const lockInfo = expect.objectContaining({ deviceId: generalLock.deviceId, name: 'Back door' });
  // The detail page lies directly on the main page, so going back from it doesn't lead to the
  // finished binding.
  await expectNavigation('reset', ['mainPage'], ['lockDetailPage', { lockInfo }]);
  // Checks the name in the simulated account and not just the copy that the app passes to the
  // detail page.
  expect(account.deviceNames.get(generalLock.lock.serial)).toBe('Back door');
});

test('saves a default name if the user cancels, and continues even if saving fails', async () => {
  const { generalLock, code, deviceProfile } = await setUpNewLock('W7');
  // The QR text is plain JSON here, without the wrapper of `buildGeneralQrText`. This takes the
  // branch of the store for codes that `parseGeneralQRCode` doesn't recognise.
  const { waitForText, press, expectNavigation } = openScreen(BindScanQRLockResultPage, {
    deviceProfile: { ...deviceProfile, ProductName: 'A very long lock' },
    QRResult: JSON.stringify(code),
  });
  await waitForText(text('checkingBindResultTitle'));
  // One failed status request shows an error but must not end the poll, which finds the bound lock
  // afterwards.
  faults(app.world).set('GENERAL_LOCK_GET_BIND_STATUS', { status: 500, times: 1 });
  await waitForText(strings('errorMessage.serverApiError'));
  generalLock.binding?.enterCode();
  await waitForText('请输入自定义设备名称');
  // The limit of 20 characters cuts off the last digit.
  const name = `A very long lock ${generalLock.lock.serial.slice(-4, -1)}`;
  // "A very long lock" has 16 characters. With a space and four digits the name would have 21, so
  // only three digits remain.
  expect(screen.getByDisplayValue(name)).toBeTruthy();
  // There is no `times`, so each attempt to save fails. The lock is already in the account by
  // then, and a missing name must not keep the user here.
  faults(app.world).set('SET_LOCK_DISPLAY_NAME', { unreachable: true });
  await press(strings('common.cancelTxt'));
  // No name is expected, since none could be saved.
  const lockInfo = expect.objectContaining({ deviceId: generalLock.deviceId });
  await expectNavigation('reset', ['mainPage'], ['lockDetailPage', { lockInfo }]);
});

test('continues if the user dismisses the loading indicator while the name is being saved', async () => {
  const { generalLock, code, deviceProfile } = await setUpNewLock('W7');
  // From here on time stands still, so each wait is wrapped in `fastForward`.
  freezeTime();
  const { waitForText, typeText, press, expectNavigation } = openScreen(BindScanQRLockResultPage, {
    deviceProfile,
    QRResult: JSON.stringify(code),
  });
  await fastForward(waitForText(text('checkingBindResultTitle')));
  generalLock.binding?.enterCode();
  await fastForward(typeText('Back door'));
  // The delay keeps the request open long enough for the loading indicator to offer its button.
  faults(app.world).set('SET_LOCK_DISPLAY_NAME', { delay: 5000 });
  await fastForward(press(confirmLabel));
  await fastForward(press(strings('common.dontWaitTxt')));
  // The detail page gets the typed name although the user didn't wait for the save to finish.
  const lockInfo = expect.objectContaining({ deviceId: generalLock.deviceId, name: 'Back door' });
  await fastForward(expectNavigation('reset', ['mainPage'], ['lockDetailPage', { lockInfo }]));
});

type Code = Readonly<Record<string, unknown>>;
/**
 * `model` changes only the wrapper around the code. With 'W7' the inner code still belongs to the
 * Z3R, which tests the model check alone.
 */
const toGeneralQrText = (code: Code, model = 'Z3R') =>
  buildGeneralQrText(model, JSON.stringify(code));
/** For models whose QR code is a URL. */
const urlModel = { AddMethod: 'TLScanQR' } as const;
/** Only codes of version 2 contain the manufacturer. */
const manufacturerFields = { v: 2, subMF: 'A', subBrand: 'B', subModel: 'C' };

// These codes fail in the store before a request to bind is sent. The profile changes are laid
// over the Z3R profile, so `{}` keeps it, while `urlModel` makes the store expect a URL.
test.each<[string, TextKey, DeviceProfile, (code: Code) => string]>([
  // Name, expected message, changes to the chosen model's profile, text of the QR code
  ['a text that is not JSON', 'scanQRContent', {}, () => '['],
  ['a code without a task ID', 'scanQRContent', {}, ({ tId: _, ...code }) => JSON.stringify(code)],
  [
    'a code for another phone number',
    'phoneNumberNotMatchTitle',
    {},
    (code) => toGeneralQrText({ ...code, mobile: '8613900000002' }),
  ],
  ['the code of another model', 'deviceNotMatchTitle', {}, (code) => toGeneralQrText(code, 'W7')],
  [
    'the code of another manufacturer',
    'deviceNotMatchTitle',
    {},
    (code) => toGeneralQrText({ ...code, ...manufacturerFields }),
  ],
  [
    'a code without a manufacturer',
    'scanQRContent',
    {},
    (code) => toGeneralQrText({ ...code, v: 2 }),
  ],
  ['JSON instead of a URL', 'scanQRContent', urlModel, (code) => JSON.stringify(code)],
  ['an unknown URL', 'scanQRContent', urlModel, () => 'https://a.test/j2'],
])('rejects %s', async (_, reason, profileChanges, createQrText) => {
  const { code, deviceProfile } = await setUpNewLock();
  const { waitForText, press, navigationCalls } = openScreen(BindScanQRLockResultPage, {
    deviceProfile: { ...deviceProfile, ...profileChanges },
    QRResult: createQrText(code),
  });
  await waitForText(text(reason));
  await press(confirmLabel);
  // Comparing the whole list also proves that the page goes back exactly once.
  expect(navigationCalls).toEqual([['goBack']]);
});

// These codes are well formed, so the failure comes from the request to bind. Each function
// returns the fields to overwrite. The upper-case device ID checks that a known lock is recognised
// regardless of case.
test.each<[string, TextKey, (setup: Awaited<ReturnType<typeof setUpNewLock>>) => Code]>([
  // Name, expected message, changes to the code
  [
    'belongs to another user',
    'repeatAddTitle',
    ({ generalLock }) => {
      // Only locks that nobody has added yet have a `binding`.
      generalLock.binding = undefined;
      // The code stays as it was; only the lock has changed.
      return {};
    },
  ],
  [
    'the user has already added',
    'repeatAddTitle',
    ({ knownLock }) => ({ dId: knownLock.deviceId.toUpperCase() }),
  ],
  ['was never activated', 'deviceNotActiveTitle', () => ({ dId: 'unknown' })],
])('rejects a lock that %s', async (_, reason, change) => {
  // Runs before `change`, which needs the locks that the setup created.
  const setup = await setUpNewLock();
  const { waitForText, press, navigationCalls } = openScreen(BindScanQRLockResultPage, {
    deviceProfile: setup.deviceProfile,
    QRResult: JSON.stringify({ ...setup.code, ...change(setup) }),
  });
  await waitForText(text(reason));
  await waitForText(text('lockAddFailedTitle'));
  await press(confirmLabel);
  expect(navigationCalls).toEqual([['goBack']]);
});

// Uses the store without its page, because the test watches `bindState` and `showBindTipBtn`
// directly.
test("offers to show the code after 8 seconds and times out after 118 seconds if the lock doesn't respond", async () => {
  const { code, deviceProfile } = await setUpNewLock('W7');
  freezeTime();
  const store = new BindScanQRLockResultPageStore(deviceProfile, toGeneralQrText(code, 'W7'));
  const { unmount } = openStore(store);
  await fastForward(when(() => store.bindState === 'checking'));
  // Taken when `checking` begins, since the poll starts in the same step and both limits count
  // from there.
  const start = Date.now();
  // Each status request fails, so the poll can end only by its time limit.
  faults(app.world).set('GENERAL_LOCK_GET_BIND_STATUS', { code: 7 });
  await fastForward(when(() => store.showBindTipBtn));
  // Rounding absorbs the few milliseconds between the change of the store and this line.
  expect(Math.round((Date.now() - start) / 1000)).toBe(8);
  await fastForward(when(() => store.bindState === 'timedOut'));
  expect(Math.round((Date.now() - start) / 1000)).toBe(118);
  unmount();
});

test('sends an SMS for a lock that identifies users by phone number', async () => {
  // Only the account is used. The Z3R lock from the setup plays no part in this test.
  const { account } = await setUpNewLock();
  const lock = app.world.lock({ model: 'J2R', isNew: true });
  const params = { deviceProfile: profileOf('J2R'), QRResult: buildSmsBindingUrl(lock, account) };
  // The first page opens offline and must show the network error. It is closed before the
  // connection returns, so the results below belong to a new page.
  app.world.phone.online = false;
  const offlinePage = openScreen(BindScanQRLockResultPage, params);
  await offlinePage.waitForText(strings('errorMessage.networkError'));
  offlinePage.unmount();
  app.world.phone.online = true;

  const { waitForText, press, expectNavigation, unmount } = openScreen(
    BindScanQRLockResultPage,
    params,
  );
  await waitForText(text('sendCodeSuccessTitle'));
  await press(confirmLabel);
  // There is no detail page here: the app doesn't learn whether the user has typed the SMS code on
  // the lock.
  await expectNavigation('reset', ['mainPage']);
  // The simulated user types the SMS code on the lock.
  app.world.clock.advance(8000);
  // The lock joins the account after the page has already navigated away.
  expect(account.hasDevice(lock.serial)).toBe(true);
  unmount();

  // The same QR code again, now for a lock that the account has.
  const secondPage = openScreen(BindScanQRLockResultPage, params);
  await secondPage.waitForText(text('repeatAddTitle'));
  await secondPage.press(confirmLabel);
  await secondPage.waitForText(text('lockAddFailedTitle'));
  // Unlike the rejections above, this popup only closes. The page stays open with the failure
  // title and its own button.
  expect(secondPage.navigationCalls).toEqual([]);
});
