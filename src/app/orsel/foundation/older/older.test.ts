import { setLanguage } from '@orsel/i18n/strings';
import { DomainType } from '../constants/DomainType';
import { BaseException } from '../errors/BaseException';
import * as clockPicker from './clockPicker';
import { filterException } from './filterException';
import { Hashmap } from './Hashmap';
import { extname, validateEmail } from './texts';
import { compareTimes, formatSeconds, isLeapYear } from './times';

afterEach(() => setLanguage('zhCN'));

test.each([
  ['00:05', 'AM 12:05', [0, 11, 5]],
  ['09:05', 'AM 09:05', [0, 8, 5]],
  ['12:30', 'PM 12:30', [1, 11, 30]],
  ['13:07', 'PM 01:07', [1, 0, 7]],
  ['23:59', 'PM 11:59', [1, 10, 59]],
] as const)('converts %s to %s and back', (time, text, [amPmIndex, hourIndex, minuteIndex]) => {
  setLanguage('en');
  const [hours = 0, minutes = 0] = time.split(':').map(Number);
  expect(clockPicker.convertTo12HourFormat(`${hours}:${minutes}`)).toBe(text);
  expect(clockPicker.convertTo24HourFormat(text)).toBe(time);
  expect(clockPicker.getSelectTimeIndex(hours, minutes)).toEqual([
    amPmIndex,
    hourIndex,
    minuteIndex,
  ]);
  expect(clockPicker.parseShutdownTimerData([amPmIndex, hourIndex, minuteIndex])).toBe(time);
  const [amPmColumn, hourColumn, minuteColumn] = clockPicker.getShutdownTimerData();
  expect(
    `${amPmColumn[amPmIndex]} ${String(hourColumn[hourIndex]).padStart(2, '0')}:${minuteColumn[minuteIndex]}`,
  ).toBe(text);
});

test.each([
  [61, '1分1秒'],
  // Exactly 60 seconds, 60 minutes and 24 hours keep the smaller unit.
  [60, '60秒'],
  [3600, '60分'],
  [61 * 60, '1时1分'],
  [24 * 3600, '24时'],
  ['90061', '1天1时1分1秒'],
  ['0', ''],
  [0, 0],
  [undefined, 0],
])('formats %p seconds as %p', (duration, text) => {
  expect(formatSeconds(duration)).toBe(text);
});

test('compares times and recognizes leap years', () => {
  const order = (first: string, second: string) => Math.sign(compareTimes(first, second));
  expect([order('09:30', '10:05'), order('10:05', '10:05'), order('10:05', '09:59')]).toEqual([
    -1, 0, 1,
  ]);
  expect([2023, 2024, 1900, 2000].map(isLeapYear)).toEqual([false, true, false, true]);
});

test('validates email addresses and returns file extensions', () => {
  const mails = ['a.b+c@mail.test', '"a b"@mail.test', 'a@[10.0.0.1]', 'a..b@mail.test', 'a@mail'];
  expect(mails.map(validateEmail)).toEqual([true, true, true, false, false]);
  expect(['b.tar.gz', 'b', '', null].map(extname)).toEqual(['gz', '', false, false]);
});

test('treats a number and its string as the same key, and returns numeric keys first', () => {
  const map = new Hashmap<string>();
  for (const key of ['b', '10', 'a', 9, '9']) {
    map.put(key, `value ${key}`);
  }
  expect(map.allKeySet()).toEqual(['9', '10', 'b', 'a']);
  expect(map.allValues()).toEqual(['value 9', 'value 10', 'value b', 'value a']);
  expect(map.get(10)).toBe('value 10');
  map.remove('absent');
  map.remove('a');
  expect(map.size()).toBe(3);
  expect([map.get('a'), map.get('constructor')]).toEqual([null, null]);
  expect([map.containsKey('b'), map.containsValue('value a')]).toEqual([true, false]);
  map.clear();
  expect(map.isEmpty()).toBe(true);
});

test.each([
  [DomainType.ACCOUNT_CONTROL_LOGIN, 'ERROR_HTTP_500', false],
  [DomainType.ACCOUNT_CONTROL_LOGIN, 'ERROR_HTTP_400', true],
  [DomainType.DELETE_LOCK, 'ERR_HTTP_SERVER_DEVICE_OFFLINE', true],
  [DomainType.ACCOUNT_LOGOUT, 'ERROR_HTTP_500', true],
] as const)('for operation %p, treats the error %s as expected: %p', (type, name, isExpected) => {
  const exception = new BaseException(BaseException[name]);
  exception.setRequestType(type);
  expect(filterException(exception)).toBe(isExpected);
});
