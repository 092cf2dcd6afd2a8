import * as StringUtils from './StringUtils';

test('reverses the bytes of an identifier', () => {
  expect(StringUtils.getNormalUidString('01020304050607aB')).toBe('aB07060504030201');
  expect(StringUtils.getNormalUidString('010203040506070')).toBe('');
});

test.each([
  ['https://www.quillmarsh.test/a/b?sn=1&x=%20', true],
  ['HTTP://192.168.4.1:80/', true],
  ['quillmarsh.test', true],
  ['https://www.quillmarsh.test/门', true],
  // Half a surrogate pair can't be encoded.
  ['https://www.quillmarsh.test/\ud83d', false],
  ['javascript:alert(1)', false],
  ['a b', false],
  ['', false],
  // Must fail at once: a slow regular expression would freeze the app.
  [`${'a.'.repeat(20_000)}!`, false],
])('recognizes URLs, case %#', (text, expected) => {
  expect(StringUtils.checkUrl(text)).toBe(expected);
});

test.each([
  [
    'https://host.test/p?sn=1&sn=2&sn=3&name=%E9%97%A8#top',
    { sn: ['1', '2', '3'], name: '门#top' },
  ],
  ['x?a=b=c&flag&&__proto__=1?d=e', { a: 'b', flag: '', ['__proto__']: '1' }],
  ['x?bad=%E9%9&good=1', { good: '1' }],
  ['https://host.test/p', {}],
])('parses the query parameters of %s', (url, expected) => {
  expect(Object.entries(StringUtils.parseURLParams(url))).toEqual(Object.entries(expected));
});

test('masks the middle of a phone number', () => {
  expect(StringUtils.phoneMask('tel 13912345678')).toBe('tel 139****5678');
  expect(StringUtils.phoneMask('1391234567')).toBe('1391234567');
  expect(StringUtils.phoneMask(null)).toBe('');
});

test('removes duplicate Wi-Fi networks and those without a name', () => {
  const list = [{ SSID: 'A', level: 1 }, { SSID: '' }, { SSID: 'A', level: 2 }, { SSID: 'B' }];
  expect(StringUtils.uniqWifi(list)).toEqual([list[0], list[3]]);
});

test('creates random UUIDs', () => {
  const ids = Array.from({ length: 50 }, StringUtils.uuid);
  expect(new Set(ids).size).toBe(50);
  for (const id of ids) {
    expect(id).toMatch(/^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/);
  }
});

test('validates mobile phone numbers', () => {
  const numbers = ['13912345678', '15412345678', '12912345678', '+8613912345678', '139123456789'];
  expect(numbers.map(StringUtils.validatePhoneNumber)).toEqual([true, false, false, false, false]);
});

test('formats file sizes and prices, and parses file names and versions', () => {
  const sizes = [0, 1000, 1024, 1536, 1024 ** 2 - 1, 1024 ** 2, 1024 ** 3, 1024 ** 5];
  expect(sizes.map(StringUtils.getfilesize)).toEqual([
    '',
    '1000B',
    '1.00K',
    '1.50K',
    '1024.00K',
    '1.00M',
    '1.00G',
    '1024.00T',
  ]);
  expect([250, 1990, 5, 0].map(StringUtils.formatMoney)).toEqual(['2.50', '19.90', '0.05', '0.00']);
  expect(['/a/b.gif', '/a/', 'c', null].map(StringUtils.getFileName)).toEqual([
    'b.gif',
    '',
    'c',
    '',
  ]);
  expect(['1.12.3', '1', ''].map(StringUtils.getLockMiddleVersion)).toEqual([12, 0, 0]);
});
