const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

/** Validity periods of temporary passwords. Don't change their order: locks identify them by index. */
const periods: readonly (readonly [label: string, length: number])[] = [
  ['30 分钟', 30 * MINUTE],
  ['1 小时', HOUR],
  ['2 小时', 2 * HOUR],
  ['6 小时', 6 * HOUR],
  ['12 小时', 12 * HOUR],
  ['1 天', DAY],
  ['2 天', 2 * DAY],
  ['3 天', 3 * DAY],
  ['4 天', 4 * DAY],
  ['5 天', 5 * DAY],
];

const data = periods.map(([label]) => label);
/** Labels that old versions of the iPhone app stored in the history. */
const iosData = data.map((label) => label.replace(' ', ''));
const dataTimestamp = periods.map(([, length]) => length);

/** Validity periods, by index. */
export const pickerData = {
  data,
  /** Durations in milliseconds. */
  dataTimestamp,

  /** Returns the index of a label, or -1. */
  getTempDuration(label: string): number {
    const index = data.indexOf(label);
    return index < 0 ? iosData.indexOf(label) : index;
  },
};
