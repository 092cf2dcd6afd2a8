import { getMonthDay } from '@orsel/foundation/utils/DateTimeUtils';
import { twoDigits } from '@orsel/foundation/utils/twoDigits';

// Locks count time in steps of 15 minutes, so a password can start only at these minutes.
const MINUTES = [0, 15, 30, 45];
const YEARS = 99;

export function startOfQuarterHour(time: number): number {
  const date = new Date(time);
  return date.setMinutes(date.getMinutes() - (date.getMinutes() % 15), 0, 0);
}

const range = (count: number) => Array.from({ length: count }, (_, index) => index);

/** Wheel picker data for the start of a temporary password. */
export function startWheels(earliestStart: number) {
  const earliest = new Date(earliestStart);
  const firstYear = earliest.getFullYear();

  const earliestIndexes = [
    0,
    earliest.getMonth(),
    earliest.getDate() - 1,
    earliest.getHours(),
    Math.floor(earliest.getMinutes() / 15),
  ];
  return {
    wheels: [
      range(YEARS).map((index) => `${firstYear + index}年`),
      range(12).map((month) => `${twoDigits(month + 1)}月`),
      range(31).map((day) => `${twoDigits(day + 1)}日`),
      range(24).map((hour) => `${twoDigits(hour)}时`),
      MINUTES.map((minute) => `${twoDigits(minute)}分`),
    ],
    selected: earliestIndexes,

    /** Replaces days that don't exist in the month, and times before the earliest start. */
    constrain(indexes: readonly number[]): readonly number[] {
      const [year = 0, month = 0, day = 0, ...clock] = indexes;
      const lastDay = getMonthDay(firstYear + year, month) - 1;
      const existingDate = [year, month, Math.min(day, lastDay), ...clock];
      return isBefore(existingDate, earliestIndexes) ? earliestIndexes : existingDate;
    },

    timeOf([year = 0, month = 0, day = 0, hour = 0, minute = 0]: readonly number[]): number {
      return new Date(firstYear + year, month, day + 1, hour, MINUTES[minute]).getTime();
    },
  };
}

function isBefore(indexes: readonly number[], others: readonly number[]): boolean {
  const firstDifference = indexes.findIndex((index, wheel) => index !== others[wheel]);
  return firstDifference >= 0 && (indexes[firstDifference] ?? 0) < (others[firstDifference] ?? 0);
}
