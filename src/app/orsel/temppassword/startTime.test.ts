import { startWheels } from './startTime';

// Wheel positions of the year, month, day, hour and quarter of an hour, then the expected date, with months
// from 0. The earliest start is 31 January 2027, 09:30.
test.each([
  ['a valid time', [0, 6, 30, 8, 1], [2027, 6, 31, 8, 15]],
  ['the 31st of a shorter month', [0, 8, 30, 0, 0], [2027, 8, 30, 0, 0]],
  ['29 February', [0, 1, 28, 12, 3], [2027, 1, 28, 12, 45]],
  ['30 February of a leap year', [1, 1, 29, 12, 3], [2028, 1, 29, 12, 45]],
  ['the current quarter of an hour', [0, 0, 30, 9, 2], [2027, 0, 31, 9, 30]],
  ['an hour ago', [0, 0, 30, 8, 3], [2027, 0, 31, 9, 30]],
  ['a later hour on the previous day', [0, 0, 29, 23, 3], [2027, 0, 31, 9, 30]],
])('returns a valid start for %s', (_, indexes, [year = 0, month = 0, ...rest]) => {
  const { constrain, timeOf } = startWheels(new Date(2027, 0, 31, 9, 44, 59).getTime());
  expect(new Date(timeOf(constrain(indexes)))).toEqual(new Date(year, month, ...rest));
});
