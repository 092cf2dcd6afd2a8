import { getMonthDay } from '@orsel/foundation/utils/DateTimeUtils';
import { twoDigits } from '@orsel/foundation/utils/twoDigits';

// Locks count time by quarters of an hour, so that is how exactly a password can start.
const MINUTES = [0, 15, 30, 45];
const YEARS = 99;

/** When the present quarter has begun. */
export function startOfQuarterHour(time: number): number {
  const date = new Date(time);
  return date.setMinutes(date.getMinutes() - (date.getMinutes() % 15), 0, 0);
}

const range = (count: number) => Array.from({ length: count }, (_, place) => place);

/** The wheels on which a start is chosen: year, month, day, hour and minute. The first is `time`'s. */
export function startWheels(time: number) {
  const now = new Date(time);
  const firstYear = now.getFullYear();

  const selected = [
    0,
    now.getMonth(),
    now.getDate() - 1,
    now.getHours(),
    Math.floor(now.getMinutes() / 15),
  ];
  return {
    wheels: [
      range(YEARS).map((place) => `${firstYear + place}年`),
      range(12).map((month) => `${twoDigits(month + 1)}月`),
      range(31).map((day) => `${twoDigits(day + 1)}日`),
      range(24).map((hour) => `${twoDigits(hour)}时`),
      MINUTES.map((minute) => `${twoDigits(minute)}分`),
    ],
    selected,

    /** Months are of different lengths, and what is past can't be chosen. */
    correct(places: readonly number[]): readonly number[] {
      const [year = 0, month = 0, day = 0, ...clock] = places;
      const lastDay = getMonthDay(firstYear + year, month) - 1;
      const real = [year, month, Math.min(day, lastDay), ...clock];
      return isBefore(real, selected) ? selected : real;
    },

    timeOf([year = 0, month = 0, day = 0, hour = 0, minute = 0]: readonly number[]): number {
      return new Date(firstYear + year, month, day + 1, hour, MINUTES[minute]).getTime();
    },
  };
}

function isBefore(places: readonly number[], others: readonly number[]): boolean {
  const differing = places.findIndex((place, wheel) => place !== others[wheel]);
  return differing >= 0 && (places[differing] ?? 0) < (others[differing] ?? 0);
}
