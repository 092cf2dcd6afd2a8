import { setLanguage } from '@orsel/i18n/strings';
import * as DateTimeUtils from './DateTimeUtils';
import { dateFormat } from './dateFormat';

const at = (...parts: [number, number, number, number?, number?, number?]) =>
  new Date(...parts).getTime();

afterEach(() => {
  jest.useRealTimers();
  setLanguage('zhCN');
});

test.each([
  ['yy/M/d h:mm', '24/3/5 9:07'],
  ['yyyy-MM-dd hh:mm:ss', '2024-03-05 09:07:03'],
  // Only the first "dd" is replaced.
  ['yyyy年MM月dd日 dd q S', '2024年03月05日 dd 1 40'],
  ['', '2024-03-05'],
])('formats a date with the pattern "%s" as "%s"', (pattern, text) => {
  expect(dateFormat(new Date(2024, 2, 5, 9, 7, 3, 40), pattern)).toBe(text);
});

test('accepts dates and timestamps, also as strings', () => {
  const time = at(2024, 2, 5, 9, 7);
  const forms = [
    time,
    String(time),
    new Date(time),
    '2024-3-5 09:07',
    new Date(time).toISOString(),
  ];
  for (const form of forms) {
    expect(DateTimeUtils.timestampToDate(form)).toBe('2024-03-05 09:07');
  }
  expect(DateTimeUtils.timestampToDate('tomorrow')).toBe('NaN-NaN-NaN NaN:NaN');
});

test.each([
  ['2024-03-05 09:07:03.999', at(2024, 2, 5, 9, 7, 3)],
  ['2024/3/5 09:07', at(2024, 2, 5, 9, 7)],
  ['2024-03-05', at(2024, 2, 5)],
  ['2024-02-30 00:00:00', Number.NaN],
  ['2024-03-05 09:61', Number.NaN],
  ['', Number.NaN],
])('parses "%s" as local time: %p', (text, stamp) => {
  expect(DateTimeUtils.getStampByData(text)).toBe(stamp);
});

test.each([
  // The current time, a date, and its text from each of the three functions.
  [at(2025, 2, 1), at(2025, 1, 28, 23, 59, 1), '昨天 ', 'Yesterday', 'Yesterday23:59:01'],
  [at(2025, 2, 1), at(2025, 1, 27), '前天 ', 'The day before yesterday', /yesterday00:00:00$/],
  [at(2025, 2, 1), at(2025, 1, 26, 8), '02月26日', '02-26', '02-26 08:00:00'],
  [at(2025, 2, 1), at(2025, 2, 1, 7), '今天 ', 'Today', 'Today07:00:00'],
  // A device's clock may be ahead.
  [at(2025, 2, 1), at(2025, 5, 9), '今天 ', 'Today', 'Today00:00:00'],
  [at(2025, 0, 1), at(2024, 11, 31), '2024年12月31日', '2024-12-31', '2024-12-31 00:00:00'],
])('formats days relative to today, case %#', (now, time, chinese, english, withClock) => {
  jest.useFakeTimers({ now });
  setLanguage('en');
  expect(DateTimeUtils.getMonthAndDayTime(time)).toBe(chinese);
  expect(DateTimeUtils.getMonthAndDayTimeI18n(time)).toBe(english);
  expect(DateTimeUtils.timesub(time)).toMatch(withClock);
});

test("formats seconds as mm:ss, and decodes a lock's time zone", () => {
  // Drops the full hour in 61:15.
  expect([75, 61 * 60 + 15].map(DateTimeUtils.millisecondToTime)).toEqual(['01:15', '01:15']);
  expect([0x40, 0xc0, -64, 0x47].map(DateTimeUtils.getTimeXone)).toEqual([8, -8, -8, 8]);
});

test('returns the number of days in February', () => {
  expect([2023, 2024, 1900, 2000].map((year) => DateTimeUtils.getMonthDay(year, 1))).toEqual([
    28, 29, 28, 29,
  ]);
});
