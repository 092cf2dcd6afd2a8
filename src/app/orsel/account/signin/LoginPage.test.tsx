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
])('%s with +%s is plainly wrong: %p', (phone, countryCode, isWrong) => {
  expect(isInvalidPhoneNumber(phone, countryCode)).toBe(isWrong);
});

const { ERR_HTTP_SERVER_LOGIN_FAIL_LOCK: locked } = BaseException;
const hour = 3_600_000;

test.each([
  [24 * hour, 24],
  [hour / 2, 1],
])('a lock for another %p ms lasts %p hours', (rest, hours) => {
  jest.spyOn(Date, 'now').mockReturnValue(1000);
  const text = lockOutText(new BaseException(locked, '', { timestamp: 1000 + rest }));
  expect(text).toBe(strings('loginPage.loginLockedTip2', { hour: hours }));
});

describe('a user', () => {
  const simulated = simulatedWorld();
  const phone = strings('loginPage.pleaseInputPhone');
  const code = strings('loginPage.pleaseInputSMS');
  const send = strings('loginPage.getSMS');
  const login = strings('loginPage.loginBtnTxt');
  const calls = (name: string) =>
    simulated.world.events.all('call').filter(({ title }) => title === name).length;

  /** Says on the captcha page to be a person. */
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

  test('signs in once, however often they press, and never sees the form again', async () => {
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
    expect(calls('AUTHENTICATE_LOGIN')).toBe(1);
    close();
    expect(toasts.current?.text).toBe(strings('loginPage.loginSuccess'));
  });

  test('who stops waiting stays signed out, and comes in later with what stands there then', async () => {
    const { world } = simulated;
    Config.getInstance().setUserInfo(null);
    const store = new LoginPageStore({});
    const { steps, close } = openStore(store);
    await accounts().getVerifyCode('13800000001', '86');
    const sms = await world.events.next('sms');
    store.number.change('13800000001');
    store.agree(true);
    const asking = store.sendCode();
    store.pendingTasks.cancelAll();
    await asking;

    store.sms.setTyped('000000');
    store.login();
    await world.events.next('call', ({ title }) => title === 'AUTHENTICATE_LOGIN');
    store.pendingTasks.cancelAll();
    releasePendingPresses();
    store.sms.setTyped(sms.code ?? '');
    const signingIn = store.login();
    store.pendingTasks.cancelAll();
    await signingIn;
    expect([steps, Config.getInstance().getUserInfo()]).toEqual([[], null]);
    expect(await accounts().isLogin()).toEqual({ data: false });

    // No press comes in the same moment.
    await new Promise((pass) => setTimeout(pass));
    const login = jest.spyOn(accounts(), 'login');
    store.login();
    store.login();
    await waitUntil(() => steps.length > 0);
    expect(steps).toEqual([['replace', 'mainPage', expect.anything()]]);
    expect(login).toHaveBeenCalledTimes(1);
    expect([calls('AUTHENTICATE_LOGIN'), calls('GENERATE_CERT')]).toEqual([2, 1]);
    close();
  });

  test('types a new code into an empty field', async () => {
    const store = new LoginPageStore({});
    const { close } = openStore(store);
    store.sms.setTyped('000000');
    await store.sms.requestCode(accounts().getVerifyCode('13800000001', '86'), () => undefined);
    expect(store.sms.typed).toBe('');
    close();
  });

  test('finds their last number again, with its country', async () => {
    await accounts().getVerifyCode('412345678', '61');
    const sms = await simulated.world.events.next('sms');
    await accounts().login('412345678', sms.code ?? '', '61');
    const { shows } = openScreen(LoginPage, {});
    await screen.findByDisplayValue('412345678');
    await shows(/\(\+61\)/);
  });

  test('may ask for a captcha again when there was none', async () => {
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
      'comes later',
      (notice: object) => setTimeout(() => AppEventBus.emit('onNoticeHandle', notice)),
    ],
  ])('reads which phone has signed them out when the notification %s', async (_, tap) => {
    tap({ type: '10', data: '{"phoneModel":"Pear 9"}' });
    const { shows } = openScreen(LoginPage, {});
    await shows(/Pear 9/);
    expect(Config.getInstance().getNoticeData()).toBeNull();
  });
});
