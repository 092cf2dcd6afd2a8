import { Config } from '@orsel/foundation/session/Config';
import type { UserInfo } from '@orsel/foundation/session/UserInfo';
import { httpRequest } from '@platform/http';
import { D1_API } from './D1_API';
import { D1_CONFIG_NET_API } from './D1_CONFIG_NET_API';
import { GENERAL_LOCK_API } from './GENERAL_LOCK_API';
import { OrselAPI } from './OrselAPI';
import { SANITIZER_API } from './SANITIZER_API';

jest.mock('@platform/http', () => ({ httpRequest: jest.fn() }));
jest.mock('@platform/device', () => ({
  device: { os: 'android', productName: 'MODEL-100', systemVersion: '13', appVersion: '1.0.0' },
}));

beforeEach(() => {
  jest
    .mocked(httpRequest)
    .mockReset()
    .mockResolvedValue({ status: 200, bodyString: '{"resultCode":0,"code":0,"ret":0}' });
  Config.getInstance().setUserInfo({ sessionId: 'current' } as UserInfo);
});

const lock = { devId: 'd', lockSn: 's', deviceId: 'i' };
const codeRequest = { phoneNumber: '1', countryCode: '86', uuid: 'u', stmp: 5, chkval: 'c' };
const storedRequest = {
  url: '/api/mobile/sn',
  paramsData: '{"lockSn":"s"}',
  headers: '{"sessionId":"old"}',
};

// Columns: title, call, expected request line, body and headers (undefined: not sent)
test.each<[string, () => Promise<unknown>, string, string | undefined, object]>([
  [
    'fields in the order of `orselLockCalls`',
    () => OrselAPI.SET_LOCK_DISPLAY_NAME({ displayName: '门', ...lock }),
    'POST https://www.quillmarsh.test/api/lock/nickname',
    '{"devId":"d","lockSn":"s","deviceId":"i","displayName":"门"}',
    { sessionId: 'current' },
  ],
  [
    'a query without undefined fields',
    () => OrselAPI.GET_USER_LIST({ lockSn: 'a&b', keyIds: '1,2,', devId: undefined }),
    'GET https://www.quillmarsh.test/api/lock/users?lockSn=a%26b&keyIds=1%2C2%2C',
    undefined,
    { sessionId: 'current' },
  ],
  [
    'a logout with the given session',
    () => OrselAPI.LOGOUT({}, 'ended'),
    'POST https://www.quillmarsh.test/api/logout',
    'null',
    { sessionId: 'ended' },
  ],
  [
    'captcha fields with the names of the back end',
    () =>
      OrselAPI.AUTHENTICATE_CODE_CAPTCHA({ ...codeRequest, captchaResult: { lot_number: 'l' } }),
    'POST https://www.quillmarsh.test/api/login/codeCaptcha',
    JSON.stringify({
      ...codeRequest,
      lotNumber: 'l',
      captchaOutput: '',
      passToken: '',
      genTime: '',
    }),
    { sessionId: undefined },
  ],
  [
    'null values',
    () => D1_API.OPT_REMOTE_UNLOCK_TASK({ tid: 't', data: null, openStatus: 3 }),
    'POST https://www.quillmarsh.test/app/remoteUnlock/taskReq',
    '{"tid":"t","data":null,"openStatus":3}',
    { sid: 'current' },
  ],
  [
    'a firmware request with the session header of the D1 back end',
    () => SANITIZER_API.SANITIZER_FIRMWARE_LAST({ deviceModel: 'R', version: 1, type: 2 }),
    'POST https://www.quillmarsh.test/update/firmware/last',
    '{"deviceModel":"R","version":1,"type":2}',
    { sid: 'current', phoneModel: undefined },
  ],
  [
    'no session to a lock',
    () => D1_CONFIG_NET_API.CONFIG_NET_START({ setNetworkTaskId: 'n' }),
    'POST http://192.168.4.1:80/start',
    '{"setNetworkTaskId":"n"}',
    { sid: undefined },
  ],
  [
    'a stored request unchanged',
    () => OrselAPI.SUBMIT_API_CACHE_REQ({ ...storedRequest, method: 'POST' }),
    'POST https://www.quillmarsh.test/api/mobile/sn',
    '{"lockSn":"s"}',
    { sessionId: 'old' },
  ],
  [
    'no default headers to a binding URL',
    () => OrselAPI.SEND_BIND_J2_SMS('https://www.quillmarsh.test/j2?c=1'),
    'GET https://www.quillmarsh.test/j2?c=1',
    undefined,
    { Authorization: undefined },
  ],
])('sends %s', async (_, call, url, body, headers) => {
  await call();
  const [request] = jest.mocked(httpRequest).mock.lastCall ?? [];
  expect(`${request?.method} ${request?.url}`).toBe(url);
  expect(request?.body).toBe(body);
  const sentHeaders = Object.keys(headers).map((name) => [name, request?.headers?.[name]]);
  expect(Object.fromEntries(sentHeaders)).toEqual(headers);
});

const requestFromPage = (path: string) =>
  GENERAL_LOCK_API.GENERAL_LOCK_SSL_REQUEST(path, 'GET', null, {});

test.each<[string, () => Promise<unknown>, unknown]>([
  [
    'a binding URL with an unknown host',
    () => OrselAPI.SEND_BIND_J2_SMS('https://evil.example/j2'),
    'refused',
  ],
  [
    'a binding URL with a known host as the user name',
    () => OrselAPI.SEND_BIND_J2_SMS('https://www.quillmarsh.test@evil.example/'),
    'refused',
  ],
  ['a text that is not a URL', () => OrselAPI.SEND_BIND_J2_SMS('www.quillmarsh.test'), 'refused'],
  [
    "a web page's path that leads to another host",
    () => requestFromPage('.evil.example/'),
    'refused',
  ],
  [
    'a stored request that is neither a GET nor a POST',
    () => OrselAPI.SUBMIT_API_CACHE_REQ({ ...storedRequest, method: 'PUT' }),
    undefined,
  ],
])('sends no request for %s', async (_, call, outcome) => {
  await expect(call().catch(() => 'refused')).resolves.toBe(outcome);
  expect(httpRequest).not.toHaveBeenCalled();
});

test.each<[unknown, unknown]>([
  [null, null],
  [
    [null, 'x', { displayName: {}, imageUrl: 7, type: 5 }],
    [{ displayName: undefined, imageUrl: '7', type: 5 }],
  ],
  ['', null],
  [{}, 'refused'],
])('reads the list %j from the cloud as %j', async (data, expected) => {
  const bodyString = JSON.stringify({ code: 0, data });
  jest.mocked(httpRequest).mockResolvedValue({ status: 200, bodyString });
  const request = D1_API.GET_LOCK_UNLOCK_RECORD({ lockSn: 's', pageIndex: 0, pageSize: 1 });
  expect(
    await request.then(
      (answer) => answer.data,
      () => 'refused',
    ),
  ).toEqual(expected);
});
