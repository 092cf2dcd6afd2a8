/** A timestamp in milliseconds (number or string), a date string, or a date. */
export type DateLike = number | string | Date;

const LOCAL_TIME =
  /^(\d{4})[-/](\d{1,2})[-/](\d{1,2})(?:[ T](\d{1,2}):([0-5]?\d)(?::([0-5]?\d))?)?$/;

/**
 * Parses "yyyy-MM-dd hh:mm:ss" as local time. Also accepts "/" instead of "-", and a date without seconds or
 * without a time. `new Date(text)` gives different results on different JavaScript engines.
 */
export function parseLocalTime(text: string): Date {
  const parts = LOCAL_TIME.exec(text.trim())?.slice(1);
  if (!parts) {
    return new Date(Number.NaN);
  }
  const [year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0] = parts.map((part) =>
    Number(part ?? 0),
  );
  const date = new Date(year, month - 1, day, hour, minute, second);
  // Without this check, 31 April would become 1 May.
  return date.getMonth() === month - 1 && date.getDate() === day ? date : new Date(Number.NaN);
}

export function toDate(value: DateLike): Date {
  if (typeof value !== 'string') {
    return new Date(value);
  }
  if (/^-?\d+$/.test(value)) {
    return new Date(Number(value));
  }
  return LOCAL_TIME.test(value) ? parseLocalTime(value) : new Date(value);
}

/**
 * Formats a date with a pattern: y year, M month, d day, h hour (0 to 23), m minute, s second, q quarter, S
 * milliseconds. Two letters pad the number to two digits. Only the first group of each letter is replaced.
 */
export function dateFormat(value: DateLike, pattern?: string): string {
  const date = toDate(value);
  const month = date.getMonth() + 1;
  const numbers: [letters: RegExp, value: number][] = [
    [/M+/, month],
    [/d+/, date.getDate()],
    [/h+/, date.getHours()],
    [/m+/, date.getMinutes()],
    [/s+/, date.getSeconds()],
    [/q+/, Math.ceil(month / 3)],
  ];
  const withYear = (pattern || 'yyyy-MM-dd').replace(/y+/, (run) =>
    String(date.getFullYear()).slice(-run.length),
  );
  return numbers
    .reduce(
      (text, [letters, number]) =>
        text.replace(letters, (run) => String(number).padStart(Math.min(run.length, 2), '0')),
      withYear,
    )
    .replace('S', String(date.getMilliseconds()));
}
