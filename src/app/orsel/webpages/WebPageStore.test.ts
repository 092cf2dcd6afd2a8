import { initQEV } from '@orsel/cloud/keys/keyService';
import { Config } from '@orsel/foundation/session/Config';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { ManagePwdUtils } from '@orsel/foundation/session/ManagePwdUtils';
import { strings } from '@orsel/i18n/strings';
import { openStore } from '@orsel/testing/openStore';
import { signAsServer } from '@simulator/keys/serverKey';
import { simulatedWorld } from '@simulator/testing';
import type { PageCommands } from './bridge/PageCommand';
import { BASE_URL, isPlatformPage } from './bridge/platformPages';
import { WebPageStore } from './WebPageStore';

const simulated = simulatedWorld();
const platformOrigin = 'https://pages.test';

test.each([
  [`${platformOrigin}/webapp/lockSet/#/x?sid=1`, platformOrigin, true],
  ['HTTPS://PAGES.test:443', platformOrigin, true],
  [`${platformOrigin}.evil.example/webapp/`, platformOrigin, false],
  [`${platformOrigin}@evil.example/webapp/`, platformOrigin, false],
  ['http://pages.test/webapp/', platformOrigin, false],
  ['https://pages.test:8443/', platformOrigin, false],
  ['about:blank', platformOrigin, false],
  ['', platformOrigin, false],
  [`${platformOrigin}/h5/lockSet/`, `${platformOrigin}/h5`, true],
  [`${platformOrigin}/h5-of-others/`, `${platformOrigin}/h5`, false],
  [`${platformOrigin}/h5/../others/`, `${platformOrigin}/h5`, false],
])('checks whether %p belongs to the platform at %p: %p', (url, base, expected) => {
  expect(isPlatformPage(url, base)).toBe(expected);
});

class TestPageStore extends WebPageStore {
  protected override readonly pageCommands: PageCommands = {
    32: (message, page) => page.answerPage(message, 'made'),
    33: () => Promise.reject(new Error('It went wrong')),
  };
}

const platformUrl = `${BASE_URL}/webapp/app/lockSet/#/`;
const foreignUrl = 'https://evil.example/';

function openPage() {
  const store = new TestPageStore({ type: 1 });
  const answers: unknown[] = [];
  let onAnswer = () => {};
  const view = {
    url: platformUrl,
    postMessage(text: string) {
      answers.push(JSON.parse(text));
      onAnswer();
    },
  };
  store.webviewRef = view;
  const sendCommand = (message: unknown, url = view.url) =>
    store.onMessage({ text: JSON.stringify(message), url });
  return {
    ...openStore(store),
    store,
    view,
    answers,
    sendCommand,
    requestAnswer(message: object) {
      const answer = new Promise<void>((resolve) => {
        onAnswer = resolve;
      });
      sendCommand(message);
      return answer.then(() => answers.at(-1));
    },
  };
}

const missingDataText = () => strings('common.requestParamErrorPopContent');

// Commands: 4 requests a vibration, 18 an SMS, 48 a permission check and 50 the share dialog. `TestPageStore`
// handles 32. It doesn't support 18 and 48, and answers them only if their data is missing.
test.each<[unknown, object | undefined]>([
  [
    { cmd: 4, data: 'heavy', requestId: 7 },
    { cmd: 4, retCode: 0, data: 'ok' },
  ],
  [
    { cmd: 18, data: null },
    { cmd: 18, retCode: -1, data: missingDataText() },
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
])('answers %j with %j, but only on a page of the platform', (message, answer) => {
  const { sendCommand, answers, unmount } = openPage();
  sendCommand(message);
  sendCommand(message, foreignUrl);
  expect(answers).toEqual(answer ? [answer] : []);
  unmount();
});

test('caches typed passwords until sign-out, and reports when they have expired', () => {
  const { sendCommand, answers, unmount } = openPage();
  // Commands: 88 returns a password, 89 stores one, 96 returns whether stored ones are still valid, 87 turns
  // caching off.
  const requestPassword = () => {
    answers.splice(0);
    sendCommand({ cmd: 96, requestId: 'a' });
    sendCommand({ cmd: 88, requestId: 'b', data: 'lock-1' });
    return answers;
  };
  const expectedAnswers = (isStillValid: boolean, password: string) => [
    { cmd: 96, requestId: 'a', retCode: 0, data: isStillValid },
    { cmd: 88, requestId: 'b', retCode: 0, data: password },
  ];
  const touchAt = (time: number) => ManagePwdUtils.getInstance().setLastPressTime(time);
  const typePassword = (deviceId = 'lock-1') =>
    sendCommand({ cmd: 89, data: { deviceId, managePwd: '135790' } });

  touchAt(1_000_000);
  typePassword();
  // A touch makes the cached passwords expire if the previous touch was more than ten minutes ago.
  touchAt(1_600_000);
  expect(requestPassword()).toEqual(expectedAnswers(true, '135790'));
  touchAt(2_200_001);
  // The app still returns an expired password. The page has to check command 96 first.
  expect(requestPassword()).toEqual(expectedAnswers(false, '135790'));
  // The password of another lock doesn't make it valid again.
  typePassword('lock-2');
  expect(requestPassword()).toEqual(expectedAnswers(true, ''));
  typePassword();
  sendCommand({ cmd: 87, data: 0 });
  expect(requestPassword()).toEqual(expectedAnswers(true, ''));
  typePassword();
  clearCache();
  expect(requestPassword()).toEqual(expectedAnswers(false, ''));
  unmount();
});

test('sends no answer if the web view has moved to another site', async () => {
  const { sendCommand, view, answers, unmount } = openPage();
  // Command 86 returns whether the app may cache passwords.
  sendCommand({ cmd: 86 });
  await new Promise<void>((resolve) => {
    Object.defineProperty(view, 'url', {
      get() {
        resolve();
        return foreignUrl;
      },
    });
  });
  expect(answers).toEqual([]);
  unmount();
});

test('signs data, forwards requests and returns the location for a page', async () => {
  const { world } = simulated;
  const user = world.signIn(world.account('13800000001'));
  Config.getInstance().setUserInfo(user);
  await initQEV({ phoneNumber: user.account, countryCode: user.countryCode ?? '' });
  const { requestAnswer, unmount } = openPage();

  // Commands: 64 signs, 85 verifies a signature, 33 fails, 70 sends a request, 4104 returns the location.
  const signed = await requestAnswer({
    cmd: 64,
    requestId: 1,
    data: { signPlainData: '前门', type: 1 },
  });
  const sign = expect.any(String);
  expect(signed).toEqual({ requestId: 1, cmd: 64, retCode: 0, data: { sign, type: 1 } });
  const unsigned = await requestAnswer({ cmd: 64, requestId: 2 });
  expect(unsigned).toEqual({ requestId: 2, cmd: 64, retCode: -1, data: 'sign error' });

  // The signature is for `keyId` and `pubKey` together.
  const trusted = { sign: signAsServer(world, 'id-key'), keyId: 'id-', pubKey: 'key' };
  expect(await requestAnswer({ cmd: 85, data: trusted })).toMatchObject({ data: { pass: true } });
  const forged = { ...trusted, pubKey: 'other' };
  expect(await requestAnswer({ cmd: 85, data: forged })).toMatchObject({ data: { pass: false } });

  expect(await requestAnswer({ cmd: 33 })).toEqual({ cmd: 33, retCode: -1 });

  const request = { url: '/webapp/none.html', method: 'GET', headers: {}, requestId: 'r' };
  const responseWithStatus = (status: number) => ({
    cmd: 70,
    retCode: 0,
    data: { requestId: 'r', result: { status } },
  });
  expect(await requestAnswer({ cmd: 70, data: request })).toMatchObject(responseWithStatus(404));
  // 9999 is the status of a request that didn't reach the server.
  world.phone.online = false;
  expect(await requestAnswer({ cmd: 70, data: request })).toMatchObject(responseWithStatus(9999));

  const location = { latitude: 31.2304, longitude: 121.4737 };
  expect(await requestAnswer({ cmd: 4104 })).toEqual({ cmd: 4104, retCode: 0, data: location });
  world.phone.refusedPermissions.add('android.permission.ACCESS_FINE_LOCATION');
  const message = strings('common.getLocationPermissionContent');
  expect(await requestAnswer({ cmd: 4104 })).toEqual({ cmd: 4104, retCode: -1, data: { message } });
  unmount();
});
