const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

/** How long a temporary password can be valid. The lock, too, counts the periods by their index. */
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
/** As iPhones once wrote them. The history still holds such labels. */
const iosData = data.map((label) => label.replace(' ', ''));
const dataTimestamp = periods.map(([, length]) => length);

/** The periods by their index. */
export const pickerData = {
  data,
  /** In milliseconds. */
  dataTimestamp,

  /** The index of a label; -1 when there is none like it. */
  getTempDuration(label: string): number {
    const index = data.indexOf(label);
    return index < 0 ? iosData.indexOf(label) : index;
  },
};
