import { strings } from '@orsel/i18n/strings';
import { Log } from '../log/Log';
import { twoDigits } from '../utils/twoDigits';

// Converts between 24-hour times ("13:07") and 12-hour times ("PM 01:07", with a localized AM or PM).

export function convertTo12HourFormat(time: string): string {
  const [hourText = '', minute = ''] = time.split(':');
  const hour = Number.parseInt(hourText, 10);
  const amOrPm = strings(hour >= 12 ? 'stringUtils.pmTitle' : 'stringUtils.amTitle');
  return `${amOrPm} ${twoDigits(hour % 12 || 12)}:${twoDigits(minute)}`;
}

export function convertTo24HourFormat(time: string): string {
  const [amOrPm, clock = ''] = time.split(' ');
  const [hourText = '', minute = ''] = clock.split(':');
  let hour = Number.parseInt(hourText, 10);
  if (amOrPm === strings('stringUtils.pmTitle') && hour < 12) {
    hour += 12;
  }
  if (amOrPm === strings('stringUtils.amTitle') && hour === 12) {
    hour = 0;
  }
  const converted = `${twoDigits(hour)}:${twoDigits(minute)}`;
  Log('convertTo24HourFormat', time, converted);
  return converted;
}

/** Columns of the picker for a sanitizer's timer: AM and PM, hours, minutes. */
export function getShutdownTimerData(): [amPm: string[], hours: number[], minutes: string[]] {
  return [
    [strings('stringUtils.amTitle'), strings('stringUtils.pmTitle')],
    Array.from({ length: 12 }, (_, index) => index + 1),
    Array.from({ length: 60 }, (_, minute) => twoDigits(minute)),
  ];
}

type PickerPositions = [amPmIndex: number, hourIndex: number, minuteIndex: number];

/** Converts a time to the picker's positions. */
export function getSelectTimeIndex(hour: number, minute: number): PickerPositions {
  return [hour >= 12 ? 1 : 0, (hour + 11) % 12, minute];
}

/** Converts the picker's positions to "HH:mm". */
export function parseShutdownTimerData([
  amPmIndex,
  hourIndex,
  minuteIndex,
]: PickerPositions): string {
  return `${twoDigits(((hourIndex + 1) % 12) + 12 * amPmIndex)}:${twoDigits(minuteIndex)}`;
}
