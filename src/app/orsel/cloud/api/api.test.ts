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
const code = { phoneNumber: '1', countryCode: '86', uuid: 'u', stmp: 5, chkval: 'c' };
const keep = {
  url: '/api/mobile/sn',
  paramsData: '{"lockSn":"s"}',
  headers: '{"sessionId":"old"}',
};

test.each<[string, () => Promise<unknown>, string, string | undefined, object]>([
  [
    "fields in their order, whatever the caller's",
    () => OrselAPI.SET_LOCK_DISPLAY_NAME({ displayName: '门', ...lock }),
    'POST https://www.quillmarsh.test/api/lock/nickname',
    '{"devId":"d","lockSn":"s","deviceId":"i","displayName":"门"}',
    { sessionId: 'current' },
  ],
  [
    'a query, without what is not given',
    () => OrselAPI.GET_USER_LIST({ lockSn: 'a&b', keyIds: '1,2,', devId: undefined }),
    'GET https://www.quillmarsh.test/api/lock/users?lockSn=a%26b&keyIds=1%2C2%2C',
    undefined,
    { sessionId: 'current' },
  ],
  [
    'no fields, under the session that ends',
    () => OrselAPI.LOGOUT({}, 'ended'),
    'POST https://www.quillmarsh.test/api/logout',
    'null',
    { sessionId: 'ended' },
  ],
  [
    'a captcha under its old names',
    () => OrselAPI.AUTHENTICATE_CODE_CAPTCHA({ ...code, captchaResult: { lot_number: 'l' } }),
    'POST https://www.quillmarsh.test/api/login/codeCaptcha',
    JSON.stringify({ ...code, lotNumber: 'l', captchaOutput: '', passToken: '', genTime: '' }),
    { sessionId: undefined },
  ],
  [
    'null where it means something',
    () => D1_API.OPT_REMOTE_UNLOCK_TASK({ tid: 't', data: null, openStatus: 3 }),
    'POST https://www.quillmarsh.test/app/remoteUnlock/taskReq',
    '{"tid":"t","data":null,"openStatus":3}',
    { sid: 'current' },
  ],
  [
    'the session as the sanitizer calls give it, to another back end',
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
    'a stored request as it was',
    () => OrselAPI.SUBMIT_API_CACHE_REQ({ ...keep, method: 'POST' }),
    'POST https://www.quillmarsh.test/api/mobile/sn',
    '{"lockSn":"s"}',
    { sessionId: 'old' },
  ],
  [
    'no header to a binding address',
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
  const sent = Object.keys(headers).map((name) => [name, request?.headers?.[name]]);
  expect(Object.fromEntries(sent)).toEqual(headers);
});

const page = (path: string) => GENERAL_LOCK_API.GENERAL_LOCK_SSL_REQUEST(path, 'GET', null, {});

test.each<[string, () => Promise<unknown>, unknown]>([
  ['printed host', () => OrselAPI.SEND_BIND_J2_SMS('https://evil.example/j2'), 'refused'],
  [
    'host behind a user name',
    () => OrselAPI.SEND_BIND_J2_SMS('https://www.quillmarsh.test@evil.example/'),
    'refused',
  ],
  ['text that is no address', () => OrselAPI.SEND_BIND_J2_SMS('www.quillmarsh.test'), 'refused'],
  ["web page's way to another host", () => page('.evil.example/'), 'refused'],
  [
    'stored request of another kind',
    () => OrselAPI.SUBMIT_API_CACHE_REQ({ ...keep, method: 'PUT' }),
    undefined,
  ],
])('does not follow a %s', async (_, call, outcome) => {
  await expect(call().catch(() => 'refused')).resolves.toBe(outcome);
  expect(httpRequest).not.toHaveBeenCalled();
});
