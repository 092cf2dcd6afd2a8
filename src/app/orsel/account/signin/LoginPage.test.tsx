/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { releasePendingPresses } from '@components/pendingPresses';
import { accounts } from '@orsel/cloud/account/AccountController';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Config } from '@orsel/foundation/session/Config';
import { settings } from '@orsel/foundation/settings';
import { toasts } from '@orsel/framework/hud/toasts';
import { strings } from '@orsel/i18n/strings';
import { openScreen } from '@orsel/testing/openScreen';
import { openStore } from '@orsel/testing/openStore';
import { waitUntil } from '@orsel/testing/waitUntil';
import { issueCaptchaPass } from '@simulator/cloud/captcha';
import { faults } from '@simulator/cloud/Faults';
import { simulatedWorld } from '@simulator/testing';
import { screen } from '@testing-library/react';
import { failedSignInText } from './failedSignInText';
import { isMalformedPhoneNumber } from './isMalformedPhoneNumber';
import { LoginPage } from './LoginPage';
import { LoginPageStore } from './LoginPageStore';

// For +86 the first two numbers are one digit short of 11 and one too long, and the next four have
// 11 digits but a prefix such as 128 that is refused. The review account is accepted although it
// is listed apart from the ordinary numbers. Other countries aren't held to these rules, so even a
// single digit passes for +66.
test.each([
  ['1380000000', '86', true],
  ['138000000011', '86', true],
  ['12800000001', '86', true],
  ['15400000001', '86', true],
  ['17900000001', '86', true],
  ['19400000001', '86', true],
  ['13800000001', '86', false],
  ['18800000001', '86', false],
  [settings.reviewAccountIos, '86', false],
  ['1', '66', false],
])('phone number %s with country code +%s is malformed: %p', (phone, countryCode, isMalformed) => {
  expect(isMalformedPhoneNumber(phone, countryCode)).toBe(isMalformed);
});

const { ERR_HTTP_SERVER_LOGIN_FAIL_LOCK: locked } = BaseException;
const hour = 3_600_000;

test.each([
  [24 * hour, 24],
  [hour / 2, 1],
])('rounds up the time until the user may sign in again: %p ms to %p h', (remainingMs, hours) => {
  // The error carries the end of the lock as a point in time, so the clock is held at 1000 to make
  // the remainder exact. In the second case the lock ends at 1,801,000; the remaining 1,800,000 ms
  // are half an hour, which the text gives as 1.
  jest.spyOn(Date, 'now').mockReturnValue(1000);
  const text = failedSignInText(new BaseException(locked, '', { timestamp: 1000 + remainingMs }));
  expect(text).toBe(strings('loginPage.loginLockedTip2', { hour: hours }));
});

describe('sign-in', () => {
  const simulated = simulatedWorld();
  const phoneField = strings('loginPage.pleaseInputPhone');
  const codeField = strings('loginPage.pleaseInputSMS');
  const send = strings('loginPage.getSMS');
  const login = strings('loginPage.loginBtnTxt');
  // Counts the calls that the simulated cloud has recorded so far under this name, so it has to be
  // read after the step in question has finished.
  const requestCount = (name: string) =>
    simulated.world.events.all('call').filter(({ title }) => title === name).length;

  /** Sends the captcha page's success message. */
  async function solveCaptcha() {
    // The captcha page runs in a frame, and its address carries the captcha's id as JSON in the
    // data parameter. The pass has to be issued for that same id.
    const frame = await screen.findByTitle<HTMLIFrameElement>('Web page');
    const { captchaId } = JSON.parse(new URL(frame.src).searchParams.get('data') ?? '');
    const text = JSON.stringify({
      type: 'success',
      data: issueCaptchaPass(simulated.world, captchaId),
    });
    const data = { webView: { kind: 'message', text, url: frame.src } };
    // Naming the frame's window as the source makes the message look as if the frame itself had
    // posted it. No script of the captcha page has to run for this.
    window.dispatchEvent(new MessageEvent('message', { source: frame.contentWindow, data }));
  }

  test('signs the user in once, and blocks the form until the home screen opens', async () => {
    const { world } = simulated;
    const { typeText, press, waitForText, navigationCalls, expectNavigation, unmount } = openScreen(
      LoginPage,
      {},
    );
    await typeText('13800000001', phoneField);
    // The number is valid but the terms aren't accepted yet, so this press must end in a message
    // instead of a captcha.
    await press(send);
    await waitForText(strings('loginPage.licenseNotAgree'));
    await press(/我已阅读/);
    await press(send);
    await solveCaptcha();
    const sms = await world.events.next('sms');
    await waitForText(strings('loginPage.SMSSendSuccess'));

    // Signing in before a code is entered must give a message and send nothing; the count of one
    // request further down would reveal a call made here.
    await press(login);
    await waitForText(strings('loginPage.SMSIsEmpty'));
    await typeText(sms.code ?? '', codeField);
    await press(login);
    await expectNavigation('replace', 'mainPage', expect.anything());
    expect(navigationCalls).toHaveLength(1);
    // The navigation is only recorded and nothing covers the screen, so finishLogin is still
    // waiting and its loading indicator is still up.
    expect(screen.getByText(strings('common.hubLoadingTitle'))).toBeTruthy();
    expect(requestCount('AUTHENTICATE_LOGIN')).toBe(1);
    // Unmounting runs the cleanup that ends finishLogin's wait. The success toast must outlive the
    // screen, because the user sees it on the next one.
    unmount();
    expect(toasts.current?.text).toBe(strings('loginPage.loginSuccess'));
  });

  test('stays signed out after a cancelled sign-in, and lets the user sign in afterwards', async () => {
    const { world } = simulated;
    // Starts without a user, so that the null expected after the cancelled attempts can't be
    // blurred by an earlier session.
    Config.getInstance().setUserInfo(null);
    const store = new LoginPageStore({});
    const { navigationCalls, unmount } = openStore(store);
    // Asks the controller directly, without the store and its captcha, just to obtain a code that
    // the cloud will accept.
    await accounts().getVerifyCode('13800000001', '86');
    const sms = await world.events.next('sms');
    store.number.change('13800000001');
    store.agree(true);
    // Starts a captcha that nobody solves. If cancelling left this promise open,
    // ignoreWhilePending would drop further presses of the send button.
    const codeRequest = store.sendCode();
    store.pendingTasks.cancelAll();
    // Must settle even though the user has cancelled.
    await codeRequest;

    // First attempt: the cloud refuses this code.
    store.sms.setEnteredCode('000000');
    store.login();
    // Waits until the call has reached the cloud, so the cancellation hits a request already on
    // its way rather than one not yet sent.
    await world.events.next('call', ({ title }) => title === 'AUTHENTICATE_LOGIN');
    // Simulates the cancel button of the loading indicator.
    store.pendingTasks.cancelAll();
    releasePendingPresses();
    // Lets the cancelled attempt finish.
    await new Promise((resolve) => setTimeout(resolve));

    // Second attempt: the code is correct, but the user cancels again.
    store.sms.setEnteredCode(sms.code ?? '');
    // Here the cancellation follows at once. The cloud may still accept the code, but the session
    // must not be kept, which the next two expectations check by way of the navigation, the stored
    // user and isLogin.
    const signInRequest = store.login();
    store.pendingTasks.cancelAll();
    await signInRequest;
    expect([navigationCalls, Config.getInstance().getUserInfo()]).toEqual([[], null]);
    expect(await accounts().isLogin()).toEqual({ data: false });

    await new Promise((resolve) => setTimeout(resolve));
    // Spying starts after the second attempt, so the single call expected below belongs to the
    // third. Its second submission is dropped because the first is still pending.
    const loginSpy = jest.spyOn(accounts(), 'login');
    // Third attempt: the same code, submitted twice.
    store.login();
    store.login();
    await waitUntil(() => navigationCalls.length > 0);
    expect(navigationCalls).toEqual([['replace', 'mainPage', expect.anything()]]);
    expect(loginSpy).toHaveBeenCalledTimes(1);
    // The third attempt reused the responses to the second, because both had the same code.
    expect([requestCount('AUTHENTICATE_LOGIN'), requestCount('GENERATE_CERT')]).toEqual([2, 1]);
    unmount();
  });

  test('clears the code field when a new code has been sent', async () => {
    const store = new LoginPageStore({});
    const { unmount } = openStore(store);
    store.sms.setEnteredCode('000000');
    // Uses the store's SmsCode directly, with no captcha and a callback that does nothing, which
    // shows that SmsCode empties the field itself and doesn't rely on the page's callback.
    await store.sms.requestCode(accounts().getVerifyCode('13800000001', '86'), () => undefined);
    expect(store.sms.enteredCode).toBe('');
    unmount();
  });

  test('fills in the last phone number and its country', async () => {
    // A complete sign-in through the controller leaves behind the number and the country code that
    // fillInLastNumber reads when the page mounts.
    await accounts().getVerifyCode('412345678', '61');
    const sms = await simulated.world.events.next('sms');
    await accounts().login('412345678', sms.code ?? '', '61');
    const { waitForText } = openScreen(LoginPage, {});
    // The number is read asynchronously after mounting, so the test has to wait for it to appear.
    await screen.findByDisplayValue('412345678');
    await waitForText(/\(\+61\)/);
  });

  test('loads the captcha again after a failure', async () => {
    // Fails one request only, so the second press succeeds if it really asks for the configuration
    // again.
    faults(simulated.world).set('GET_LOGIN_CAPTCHA_CONFIG', { status: 500, times: 1 });
    const { typeText, press, waitForText } = openScreen(LoginPage, {});
    await typeText('13800000001', phoneField);
    await press(/我已阅读/);
    await press(send);
    await waitForText(strings('errorMessage.serverApiError'));
    // This press counts only if the failed attempt has settled, since presses are ignored while
    // one is pending.
    await press(send);
    await screen.findByTitle('Web page');
  });

  // A notification can reach the page in two ways: stored in Config before the page exists, or as
  // an event while it is open. In the second case tap still runs before openScreen, so setTimeout
  // holds the event back until the page has had a chance to listen.
  test.each([
    ['to start the app', (notice: object) => Config.getInstance().setNoticeData(notice)],
    [
      'while the app is open',
      (notice: object) => setTimeout(() => AppEventBus.emit('onNoticeHandle', notice)),
    ],
  ])(
    'shows the name of the other phone when the sign-in notification is tapped %s',
    async (_, tap) => {
      // Type 10: the user has signed in on another phone.
      tap({ type: '10', data: '{"phoneModel":"Pear 9"}' });
      const { waitForText } = openScreen(LoginPage, {});
      await waitForText(/Pear 9/);
      // The notice must be used up once shown, or it would appear again the next time the page
      // opens.
      expect(Config.getInstance().getNoticeData()).toBeNull();
    },
  );
});
