/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */

import { openScreen } from '@orsel/testing/openScreen';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { buildSmsBindingUrl } from '@simulator/devices/lock/smsBinding';
import { catalogue } from '@simulator/sample/documents';
import { buildGeneralQrText } from '@simulator/sample/generalQrCode';
import { simulatedWorld } from '@simulator/testing';
import { BindGeneralLockPage } from './BindGeneralLockPage';
import { BondJ2LockPage } from './BondJ2LockPage';
import { SelectLockPage } from './SelectLockPage';

const app = simulatedWorld();

/** Presses the scan button and simulates that `code` was scanned. */
async function scan({ press, navigationCalls }: ReturnType<typeof openScreen>, code: string) {
  await press('扫码绑定');
  // The latest recorded call is the one that opened the scanner, in the form action, route,
  // parameters. `pop` also removes it, so it isn't left among the recorded calls.
  const [, , { onScanResult }] = navigationCalls.pop() as [
    string,
    string,
    { onScanResult(code: string): void },
  ];
  onScanResult(code);
}

const profileOf = (model: string) => catalogue.find(({ DeviceModel }) => DeviceModel === model);

test('opens the right screen for the chosen model, with its profile', async () => {
  await setCurrentUser(app.world.signIn(app.world.account('13800000001')));
  const { press, navigationCalls, expectNavigation } = openScreen(SelectLockPage, {});
  await press('Tolvin F8H');
  // "F8H" is only one part of this name, so this covers the lookup by part. "L7/L7X" below covers
  // the match of the whole name.
  const keypadProfile = expect.objectContaining({ DeviceModel: 'F8/F8H/F8H Pro' });
  await expectNavigation('replace', 'bondF8Lock', {
    isSelectLock: true,
    deviceProfile: keypadProfile,
  });
  await press('Tolvin P1R');
  await press('Tolvin J2R');
  await press('Tolvin L7/L7X');
  const profileWith = (DeviceModel: string) => ({
    deviceProfile: expect.objectContaining({ DeviceModel }),
  });
  await expectNavigation('replace', 'lockNetConfigGuide', profileWith('L7/L7X'));
  // Call 0 is the F8H, checked above, and call 3 is the L7/L7X, so the slice holds calls 1 and 2:
  // the P1R and the J2R.
  expect(navigationCalls.slice(1, 3)).toEqual([
    // The catalogue doesn't contain the P1R.
    ['replace', 'bondF8Lock', { isSelectLock: true, deviceProfile: undefined }],
    ['replace', 'bondJ2Lock', profileWith('J2R')],
  ]);
});

test('adds the phone to a J2 lock by SMS, and rejects a second attempt', async () => {
  const { world } = app;
  const account = world.account('13800000001');
  await setCurrentUser(world.signIn(account));
  const lock = world.lock({ model: 'J2R', isNew: true });
  const url = buildSmsBindingUrl(lock, account);
  const page = openScreen(BondJ2LockPage, {});
  // Without a chosen model, the code of a General lock is wrong, too.
  for (const wrong of ['https://a.test/j2', '{}', buildGeneralQrText('Z3R', '{}')]) {
    await scan(page, wrong);
    await page.waitForText('请扫描正确的二维码');
    // Closes the popup before the next code is scanned. Otherwise the next wait could be satisfied
    // by the popup of the previous code.
    await page.press('确定');
  }
  await scan(page, url);
  // Requires at least one digit, so the test also fails if the server's answer contains no phone
  // digits.
  await page.waitForText(/^绑定短信已发送至尾号 \d+ 的手机/);
  await page.press('门锁验证已完成');
  await page.expectNavigation('goBack');
  page.unmount();

  // The simulated user types the SMS code on the lock.
  world.clock.advance(8000);
  const secondPage = openScreen(BondJ2LockPage, {});
  // Scans the same URL again. The phone is bound by now, so the server's refusal has to come back
  // as the matching entry of `errorTexts`.
  await scan(secondPage, url);
  await secondPage.waitForText('此手机号已绑定此门锁，请勿重复绑定');
});

test('opens the result screen with the chosen model and the scanned code', async () => {
  // The fallback is for the type. An empty object is truthy too, so it would also pass the profile
  // check in `parseScanCode`.
  const deviceProfile = profileOf('Z3R') ?? {};
  const code = buildGeneralQrText('Z3R', '{}');
  const generalLockPage = openScreen(BindGeneralLockPage, { deviceProfile });
  await scan(generalLockPage, code);
  await generalLockPage.expectNavigation('push', 'bindGeneralLockResultPage', {
    deviceProfile,
    QRResult: code,
  });
  generalLockPage.unmount();
  const j2LockPage = openScreen(BondJ2LockPage, { deviceProfile });
  await scan(j2LockPage, code);
  // The same code and model lead to the same result screen as above, but this screen uses
  // `navigate` where the other uses `push`.
  await j2LockPage.expectNavigation('navigate', 'bindGeneralLockResultPage', {
    deviceProfile,
    QRResult: code,
  });
});
