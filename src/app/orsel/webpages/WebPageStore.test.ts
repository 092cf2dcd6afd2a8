import { initQEV } from '@orsel/cloud/keys/keyService';
import { Config } from '@orsel/foundation/session/Config';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { ManagePwdUtils } from '@orsel/foundation/session/ManagePwdUtils';
import { strings } from '@orsel/i18n/strings';
import { openStore } from '@orsel/testing/openStore';
import { serverSign } from '@simulator/keys/serverKey';
import { simulatedWorld } from '@simulator/testing';
import type { PageCommands } from './bridge/PageCommand';
import { BASE_URL, isPlatformPage } from './bridge/platformPages';
import { WebPageStore } from './WebPageStore';

const simulated = simulatedWorld();
const platform = 'https://pages.test';

test.each([
  [`${platform}/webapp/lockSet/#/x?sid=1`, platform, true],
  ['HTTPS://PAGES.test:443', platform, true],
  [`${platform}.evil.example/webapp/`, platform, false],
  [`${platform}@evil.example/webapp/`, platform, false],
  ['http://pages.test/webapp/', platform, false],
  ['https://pages.test:8443/', platform, false],
  ['about:blank', platform, false],
  ['', platform, false],
  [`${platform}/h5/lockSet/`, `${platform}/h5`, true],
  [`${platform}/h5-of-others/`, `${platform}/h5`, false],
  [`${platform}/h5/../others/`, `${platform}/h5`, false],
])('whether the page %p is of the platform at %p', (url, base, expected) => {
  expect(isPlatformPage(url, base)).toBe(expected);
});

class Fixture extends WebPageStore {
  protected override readonly pageCommands: PageCommands = {
    32: (message, page) => page.answerPage(message, 'made'),
    33: () => Promise.reject(new Error('It went wrong')),
  };
}

const own = `${BASE_URL}/webapp/app/lockSet/#/`;
const foreign = 'https://evil.example/';

function openPage() {
  const store = new Fixture({ type: 1 });
  const answers: unknown[] = [];
  let heard = () => {};
  const view = {
    url: own,
    postMessage(text: string) {
      answers.push(JSON.parse(text));
      heard();
    },
  };
  store.webviewRef = view;
  const say = (message: unknown, url = view.url) =>
    store.onMessage({ text: JSON.stringify(message), url });
  return {
    ...openStore(store),
    store,
    view,
    answers,
    say,
    /** Says it and waits for the answer. */
    ask(message: object) {
      const answer = new Promise<void>((resolve) => {
        heard = resolve;
      });
      say(message);
      return answer.then(() => answers.at(-1));
    },
  };
}

const wrong = () => strings('common.requestParamErrorPopContent');

test.each<[unknown, object | undefined]>([
  [
    { cmd: 4, data: 'heavy', requestId: 7 },
    { cmd: 4, retCode: 0, data: 'ok' },
  ],
  [
    { cmd: 18, data: null },
    { cmd: 18, retCode: -1, data: wrong() },
  ],
  [{ cmd: 48, data: { scope: 'scope.camera' } }, undefined],
  [
    { cmd: 50, data: { type: 'Image' } },
    { cmd: 50, retCode: 0, data: 'ok' },
  ],
  [{ cmd: 50 }, undefined],
  [{ cmd: 32 }, { cmd: 32, retCode: 0, data: 'made' }],
  [{ cmd: 34 }, undefined],
  [{ cmd: '4' }, undefined],
  ['4', undefined],
])('to %j the page hears %j', (message, answer) => {
  const { say, answers, close } = openPage();
  say(message);
  say(message, foreign);
  expect(answers).toEqual(answer ? [answer] : []);
  close();
});

test('a typed password is kept for the pages: fresh while the app is used, and for one user', () => {
  const { say, answers, close } = openPage();
  const known = () => {
    answers.splice(0);
    say({ cmd: 96, requestId: 'a' });
    say({ cmd: 88, requestId: 'b', data: 'lock-1' });
    return answers;
  };
  const told = (isFresh: boolean, password: string) => [
    { cmd: 96, requestId: 'a', retCode: 0, data: isFresh },
    { cmd: 88, requestId: 'b', retCode: 0, data: password },
  ];
  const touch = (time: number) => ManagePwdUtils.getInstance().setLastPressTime(time);
  const type = () => say({ cmd: 89, data: { deviceId: 'lock-1', managePwd: '135790' } });

  touch(1_000_000);
  type();
  touch(1_600_000);
  expect(known()).toEqual(told(true, '135790'));
  touch(2_200_001);
  expect(known()).toEqual(told(false, '135790'));
  say({ cmd: 87, data: 0 });
  expect(known()).toEqual(told(false, ''));
  type();
  clearCache();
  expect(known()).toEqual(told(false, ''));
  close();
});

test('an answer that comes late reaches no other page', async () => {
  const { say, view, answers, close } = openPage();
  say({ cmd: 86 });
  await new Promise<void>((looked) => {
    Object.defineProperty(view, 'url', {
      get() {
        looked();
        return foreign;
      },
    });
  });
  expect(answers).toEqual([]);
  close();
});

test('a page has the user sign, asks the back end and finds out where it is', async () => {
  const { world } = simulated;
  const user = world.signIn(world.account('13800000001'));
  Config.getInstance().setUserInfo(user);
  await initQEV({ phoneNumber: user.account, countryCode: user.countryCode ?? '' });
  const { ask, close } = openPage();

  const signed = await ask({ cmd: 64, requestId: 1, data: { signPlainData: '前门', type: 1 } });
  const sign = expect.any(String);
  expect(signed).toEqual({ requestId: 1, cmd: 64, retCode: 0, data: { sign, type: 1 } });
  const unsigned = await ask({ cmd: 64, requestId: 2 });
  expect(unsigned).toEqual({ requestId: 2, cmd: 64, retCode: -1, data: 'sign error' });

  const trusted = { sign: serverSign(world, 'id-key'), keyId: 'id-', pubKey: 'key' };
  expect(await ask({ cmd: 85, data: trusted })).toMatchObject({ data: { pass: true } });
  const forged = { ...trusted, pubKey: 'other' };
  expect(await ask({ cmd: 85, data: forged })).toMatchObject({ data: { pass: false } });

  expect(await ask({ cmd: 33 })).toEqual({ cmd: 33, retCode: -1 });

  const request = { url: '/webapp/none.html', method: 'GET', headers: {}, requestId: 'r' };
  const answered = (status: number) => ({
    ...{ cmd: 70, retCode: 0, data: { requestId: 'r', result: { status } } },
  });
  expect(await ask({ cmd: 70, data: request })).toMatchObject(answered(404));
  world.phone.online = false;
  expect(await ask({ cmd: 70, data: request })).toMatchObject(answered(9999));

  const place = { latitude: 31.2304, longitude: 121.4737 };
  expect(await ask({ cmd: 4104 })).toEqual({ cmd: 4104, retCode: 0, data: place });
  world.phone.refusedPermissions.add('android.permission.ACCESS_FINE_LOCATION');
  const message = strings('common.getLocationPermissionContent');
  expect(await ask({ cmd: 4104 })).toEqual({ cmd: 4104, retCode: -1, data: { message } });
  close();
});
