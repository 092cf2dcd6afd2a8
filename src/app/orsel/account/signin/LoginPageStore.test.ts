/*
 * Tests signing in through the store alone, without rendering a page. Two tables check the helpers
 * that judge a number and word a lock-out; the other tests run against a simulated cloud, where
 * calls can be counted, delayed or made to fail. Navigation and toasts are read from what
 * openStore returns. The tests wait for observable state with when instead of for fixed times.
 */
import { BaseException } from '@orsel/foundation/errors/BaseException';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { settings } from '@orsel/foundation/settings';
import { strings } from '@orsel/i18n/strings';
import { openStore } from '@orsel/testing/openStore';
import { passCaptcha } from '@simulator/cloud/captcha';
import { faults } from '@simulator/cloud/Faults';
import { simulatedWorld } from '@simulator/testing';
import { when } from 'mobx';
import { isWrongNumber } from './isWrongNumber';
import { LoginPageStore } from './LoginPageStore';
import { lockOutText } from './lockOutText';

// With +86, one digit too few or too many or a prefix such as 154 is enough to be refused, while
// +66 lets even a single digit through.
test.each([
  ['1380000000', '86', true],
  ['138000000011', '86', true],
  ['12800000001', '86', true],
  ['15400000001', '86', true],
  ['17900000001', '86', true],
  ['19400000001', '86', true],
  ['13800000001', '86', false],
  [settings.reviewAccountIos, '86', false],
  ['1', '66', false],
])('%s with +%s is plainly wrong: %p', (phone, countryCode, isWrong) => {
  expect(isWrongNumber(phone, countryCode)).toBe(isWrong);
});

const { ERR_HTTP_SERVER_LOGIN_FAIL_LOCK: locked } = BaseException;
const hour = 3_600_000;

test.each([
  [24 * hour, 24],
  [hour / 2, 1],
])('a lock for another %p ms lasts %p hours', (rest, hours) => {
  // Holding the clock at 1000 makes the rest exact: a lock until 1,801,000 leaves 1,800,000 ms,
  // and this half hour is announced as 1 hour, not 0.
  jest.spyOn(Date, 'now').mockReturnValue(1000);
  const text = lockOutText(new BaseException(locked, '', { timestamp: 1000 + rest }));
  expect(text).toBe(strings('loginPage.loginLockedTip2', { hour: hours }));
});

describe('at the cloud', () => {
  const simulated = simulatedWorld();
  // Keeps a session or cached answer of one test from reaching the next.
  afterEach(clearCache);

  test('a user signs in once, however often they press the button', async () => {
    const { world } = simulated;
    const store = new LoginPageStore({});
    const { steps, toast, close } = openStore(store);
    const calls = (name: string) =>
      world.events.all('call').filter(({ title }) => title === name).length;

    store.changePhone('13800000001');
    store.sendCode();
    expect(toast()).toBe(strings('loginPage.licenseNotAgree'));
    store.agree(true);
    // Both presses happen without waiting in between, so the second meets a pending first one and
    // must not ask for another captcha.
    store.sendCode();
    store.sendCode();
    await when(() => store.captchaId !== '');
    expect(calls('GET_LOGIN_CAPTCHA_CONFIG')).toBe(1);

    store.login();
    expect(toast()).toBe(strings('loginPage.SMSIsEmpty'));
    store.onCaptchaSuccess(passCaptcha(world, store.captchaId) ?? {});
    const { code = '' } = await world.events.next('sms');
    // The SMS event comes from the cloud and may precede the store's handling of the answer. The
    // running countdown shows that the store has caught up, so the code can be entered.
    await when(() => store.countdown.isRunning);

    // The delay of 50 ms keeps the first sign-in open while the second press arrives, which is the
    // case under test.
    faults(world).set('AUTHENTICATE_LOGIN', { delay: 50 });
    store.changeCode(code);
    store.login();
    store.login();
    await when(() => toast() === strings('loginPage.loginSuccess'));
    expect(steps).toEqual([['replace', 'mainPage']]);
    expect(calls('AUTHENTICATE_LOGIN')).toBe(1);
    close();
  });

  test('without a captcha the user may try again', async () => {
    const store = new LoginPageStore({});
    const { toast, close } = openStore(store);
    faults(simulated.world).set('GET_LOGIN_CAPTCHA_CONFIG', { status: 500, times: 1 });
    store.changePhone('13800000001');
    store.agree(true);
    store.sendCode();
    // The error toast marks the end of the failed attempt. The fault applies once, so the next
    // press can bring up a captcha, provided that the failure hasn't left the button blocked.
    await when(() => toast() === strings('errorMessage.serverApiError'));
    store.sendCode();
    await when(() => store.captchaId !== '');
    close();
  });
});
