import { setLanguage } from '@orsel/i18n/strings';
import { buildPageUrl, resolveCaptchaPageUrl } from './captchaPage';
import { parseCaptchaMessage } from './parseCaptchaMessage';

afterAll(() => setLanguage('zhCN'));

test.each([
  ['https://a.test/api/', '/captcha.html', 'https://a.test/captcha.html'],
  ['https://a.test', 'captcha.html', 'https://a.test/captcha.html'],
  ['https://a.test', 'https://b.test/page?v=2', 'https://b.test/page?v=2'],
  ['', '/captcha.html', ''],
])('combines the back end %p and the page %p into %p', (postUrl, pagePath, url) => {
  expect(resolveCaptchaPageUrl(postUrl, pagePath)).toBe(url);
});

test('passes the captcha ID and the language to the page', () => {
  setLanguage('zhHK');
  const url = new URL(buildPageUrl('http://a.test/page?v=2', 'a&b'));
  expect(url.searchParams.get('v')).toBe('2');
  expect(url.searchParams.get('data')).toBe(
    '{"captchaId":"a&b","protocol":"http://","language":"zho-hk"}',
  );
});

const result = { lot_number: '1', captcha_output: '2', pass_token: '3', gen_time: '4' };
const camelCaseResult = { lotNumber: '1', captchaOutput: '2', passToken: '3', genTime: '4' };

test.each([
  [{ type: 'ready' }, { kind: 'ready' }],
  [{ type: 'close' }, { kind: 'closed' }],
  [
    { type: 'error', msg: 'Try later' },
    { kind: 'failed', reason: 'Try later' },
  ],
  [{ type: 'fail' }, { kind: 'failed' }],
  [
    { type: 'success', data: result },
    { kind: 'solved', result },
  ],
  [
    { type: 'result', data: camelCaseResult },
    { kind: 'solved', result: camelCaseResult },
  ],
  [result, { kind: 'solved', result }],
  [{ type: 'success', data: { ...result, pass_token: '' } }, undefined],
  [{ type: 'else' }, undefined],
  ['no record', undefined],
])('parses the message %j', (message, expected) => {
  expect(parseCaptchaMessage(JSON.stringify(message))).toEqual(expected);
});
