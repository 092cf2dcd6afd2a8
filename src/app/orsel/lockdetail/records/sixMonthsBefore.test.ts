import { sixMonthsBefore } from './sixMonthsBefore';

test.each([
  [new Date(2027, 0, 1, 15), new Date(2026, 6, 1)],
  [new Date(2026, 7, 31), new Date(2026, 1, 28)],
])('six months before %s is %s', (day, expected) => {
  expect(sixMonthsBefore(day)).toEqual(expected);
});
