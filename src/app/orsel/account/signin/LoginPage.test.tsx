/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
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
import { isInvalidPhoneNumber } from './isInvalidPhoneNumber';
import { LoginPage } from './LoginPage';
import { LoginPageStore } from './LoginPageStore';
import { lockOutText } from './lockOutText';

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
])('phone number %s with country code +%s is invalid: %p', (phone, countryCode, isWrong) => {
  expect(isInvalidPhoneNumber(phone, countryCode)).toBe(isWrong);
});

const { ERR_HTTP_SERVER_LOGIN_FAIL_LOCK: locked } = BaseException;
const hour = 3_600_000;

test.each([
  [24 * hour, 24],
  [hour / 2, 1],
])('rounds a lockout of %p ms up to %p h', (rest, hours) => {
  jest.spyOn(Date, 'now').mockReturnValue(1000);
  const text = lockOutText(new BaseException(locked, '', { timestamp: 1000 + rest }));
  expect(text).toBe(strings('loginPage.loginLockedTip2', { hour: hours }));
});

describe('sign-in', () => {
  const simulated = simulatedWorld();
  const phone = strings('loginPage.pleaseInputPhone');
  const code = strings('loginPage.pleaseInputSMS');
  const send = strings('loginPage.getSMS');
  const login = strings('loginPage.loginBtnTxt');
  const requestCount = (name: string) =>
    simulated.world.events.all('call').filter(({ title }) => title === name).length;

  /** Sends the captcha page's success message. */
  async function solveCaptcha() {
    const frame = await screen.findByTitle<HTMLIFrameElement>('Web page');
    const { captchaId } = JSON.parse(new URL(frame.src).searchParams.get('data') ?? '');
    const text = JSON.stringify({
      type: 'success',
      data: issueCaptchaPass(simulated.world, captchaId),
    });
    const data = { webView: { kind: 'message', text, url: frame.src } };
    window.dispatchEvent(new MessageEvent('message', { source: frame.contentWindow, data }));
  }

  test('signs the user in once, and never shows the form again', async () => {
    const { world } = simulated;
    const { write, press, shows, steps, leads, close } = openScreen(LoginPage, {});
    await write('13800000001', phone);
    await press(send);
    await shows(strings('loginPage.licenseNotAgree'));
    await press(/我已阅读/);
    await press(send);
    await solveCaptcha();
    const sms = await world.events.next('sms');
    await shows(strings('loginPage.SMSSendSuccess'));

    await press(login);
    await shows(strings('loginPage.SMSIsEmpty'));
    await write(sms.code ?? '', code);
    await press(login);
    await leads('replace', 'mainPage', expect.anything());
    expect(steps).toHaveLength(1);
    expect(screen.getByText(strings('common.hubLoadingTitle'))).toBeTruthy();
    expect(requestCount('AUTHENTICATE_LOGIN')).toBe(1);
    close();
    expect(toasts.current?.text).toBe(strings('loginPage.loginSuccess'));
  });

  test('stays signed out after a cancel, and uses the current code for the next attempt', async () => {
    const { world } = simulated;
    Config.getInstance().setUserInfo(null);
    const store = new LoginPageStore({});
    const { steps, close } = openStore(store);
    await accounts().getVerifyCode('13800000001', '86');
    const sms = await world.events.next('sms');
    store.number.change('13800000001');
    store.agree(true);
    const codeRequest = store.sendCode();
    store.pendingTasks.cancelAll();
    await codeRequest;

    store.sms.setTyped('000000');
    store.login();
    await world.events.next('call', ({ title }) => title === 'AUTHENTICATE_LOGIN');
    store.pendingTasks.cancelAll();
    releasePendingPresses();
    store.sms.setTyped(sms.code ?? '');
    const signInRequest = store.login();
    store.pendingTasks.cancelAll();
    await signInRequest;
    expect([steps, Config.getInstance().getUserInfo()]).toEqual([[], null]);
    expect(await accounts().isLogin()).toEqual({ data: false });

    // Lets the cancelled attempt finish. A real user can't press again so soon.
    await new Promise((resolve) => setTimeout(resolve));
    const login = jest.spyOn(accounts(), 'login');
    store.login();
    store.login();
    await waitUntil(() => steps.length > 0);
    expect(steps).toEqual([['replace', 'mainPage', expect.anything()]]);
    expect(login).toHaveBeenCalledTimes(1);
    expect([requestCount('AUTHENTICATE_LOGIN'), requestCount('GENERATE_CERT')]).toEqual([2, 1]);
    close();
  });

  test('clears the code field when a new code has been sent', async () => {
    const store = new LoginPageStore({});
    const { close } = openStore(store);
    store.sms.setTyped('000000');
    await store.sms.requestCode(accounts().getVerifyCode('13800000001', '86'), () => undefined);
    expect(store.sms.typed).toBe('');
    close();
  });

  test('fills in the last phone number and its country', async () => {
    await accounts().getVerifyCode('412345678', '61');
    const sms = await simulated.world.events.next('sms');
    await accounts().login('412345678', sms.code ?? '', '61');
    const { shows } = openScreen(LoginPage, {});
    await screen.findByDisplayValue('412345678');
    await shows(/\(\+61\)/);
  });

  test('loads the captcha again after a failure', async () => {
    faults(simulated.world).set('GET_LOGIN_CAPTCHA_CONFIG', { status: 500, times: 1 });
    const { write, press, shows } = openScreen(LoginPage, {});
    await write('13800000001', phone);
    await press(/我已阅读/);
    await press(send);
    await shows(strings('errorMessage.serverApiError'));
    await press(send);
    await screen.findByTitle('Web page');
  });

  test.each([
    ['has started the app', (notice: object) => Config.getInstance().setNoticeData(notice)],
    [
      'is tapped later',
      (notice: object) => setTimeout(() => AppEventBus.emit('onNoticeHandle', notice)),
    ],
  ])('shows which phone has signed in when the notification %s', async (_, tap) => {
    tap({ type: '10', data: '{"phoneModel":"Pear 9"}' });
    const { shows } = openScreen(LoginPage, {});
    await shows(/Pear 9/);
    expect(Config.getInstance().getNoticeData()).toBeNull();
  });
});
