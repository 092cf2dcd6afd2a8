// A lock sends its local time in 7 bytes: second, minute, hour, day of the month from 0, month from 0, and
// the year in two bytes.
// The app converts it as if the lock were in the phone's time zone: 8:00 at the lock becomes the timestamp of
// 8:00 on the phone.

/** Year of a clock that was never set. The app shows 2019, the first year that the user can choose. */
const UNSET_YEAR = 2000;

export function timeFromClock(bytes: Uint8Array): number {
  const [second = 0, minute = 0, hour = 0, day = 0, month = 0, low = 0, high = 0] = bytes;
  const year = low | (high << 8);
  return new Date(
    year === UNSET_YEAR ? 2019 : year,
    month,
    day + 1,
    hour,
    minute,
    second,
  ).getTime();
}

export function clockBytes(time: number): number[] {
  const date = new Date(time);
  const year = date.getFullYear();
  return [
    date.getSeconds(),
    date.getMinutes(),
    date.getHours(),
    date.getDate() - 1,
    date.getMonth(),
    year & 0xff,
    year >> 8,
  ];
}
