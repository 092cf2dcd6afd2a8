import { SystemModule } from '@platform/native/SystemModule';
import { ApiException } from '../errors/ApiException';
import { Log } from './Log';

jest.mock('@platform/native/SystemModule', () => ({ SystemModule: { Log_I: jest.fn() } }));

function logged(...values: unknown[]): string {
  Log(...values);
  return String(jest.mocked(SystemModule.Log_I).mock.lastCall?.[0]);
}

/** Decodes the masked parts of a line. They may be nested. */
function unmask(line: string): string {
  const plain = line.replace(/【\d\d([\w+/=]+)】/g, (_, text) =>
    Buffer.from(text, 'base64').toString(),
  );
  return plain === line ? line : unmask(plain);
}

test.each([
  [[], '[]'],
  [['account', 'abc'], '["account","abc"]'],
  [['锁', undefined, Number.NaN, () => 1, { gone: undefined }], '["锁",null,null,null,{}]'],
  [[10n], '["10"]'],
  // A keyword with no number after it
  [['ends with phone'], '["ends with phone"]'],
])('writes %p as one line of JSON', (values, line) => {
  expect(logged(...values)).toBe(line);
});

test.each([
  [['phone', 123], '["phone【55IiwxMjNd】'],
  [[{ PhoneNumber: '13800138000' }], '[{"Phone【'],
  [['Account: 李雷 13800138000, code 5'], '["Account【'],
  [['+8613800138000'], '["+86【'],
])('masks the phone number in %j', (values, beginning) => {
  // Masked text starts with two random digits. This makes them 55.
  jest.spyOn(Math, 'random').mockReturnValue(0.5);
  const line = logged(...values);
  expect(line.slice(0, beginning.length)).toBe(beginning);
  expect(line).not.toContain('138001');
  expect(unmask(line)).toBe(JSON.stringify(values));
});

const secret = 'zX9 "q';
test.each([
  { sessionId: secret },
  { user: { agentPwd: secret, name: 'Li' } },
  { list: [{ accessKeySecret: secret }] },
  { headers: { sid: secret } },
  { hotSpotPwd: secret },
  { data: { code: '482913' } },
  { localAuthKey: [1, 2, 3] },
  { password: 482913 },
  { body: JSON.stringify({ ticket: secret, id: 1 }) },
  { body: JSON.stringify({ data: JSON.stringify({ licToken: secret }) }) },
  { url: 'https://a.example/x?sid=zX9&b=1' },
  { url: 'https://a.example/x.jpg?Expires=1&Signature=zX9%2Fq&x-oss-signature=zX9' },
  { url: 'https://a.example/x?sn=1&rand=zX9&sign=zX9' },
])('hides the secrets in %j', (record) => {
  expect(logged(record)).not.toMatch(/zX9|482913|1,2,3/);
  expect(logged(record)).toContain('***');
});

test("hides a value after a secret's name, but not an error code", () => {
  expect(logged('qev token -> ', 'zX9', 'state -> ', 'on')).toBe(
    '["qev token -> ","***","state -> ","on"]',
  );
  expect(JSON.parse(logged(new ApiException(404, 'gone', { sessionId: 'zX9' })))).toEqual([
    {
      name: 'ApiException',
      message: 'gone',
      displayMessage: 'gone',
      code: 404,
      data: { sessionId: '***' },
    },
  ]);
});

test('logs a placeholder for a circular object', () => {
  const circular: Record<string, unknown> = { name: 'ring' };
  circular.self = circular;
  expect(logged('a', circular)).toBe('["a","(cannot be written)"]');
});
