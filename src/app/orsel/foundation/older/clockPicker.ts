import { strings } from '@orsel/i18n/strings';
import { Log } from '../log/Log';
import { twoDigits } from '../utils/twoDigits';

// Clock times: "HH:mm", and with the word for morning or afternoon in front "hh:mm".

export function convertTo12HourFormat(time: string): string {
  const [hourText = '', minute = ''] = time.split(':');
  const hour = Number.parseInt(hourText, 10);
  const word = strings(hour >= 12 ? 'stringUtils.pmTitle' : 'stringUtils.amTitle');
  return `${word} ${twoDigits(hour % 12 || 12)}:${twoDigits(minute)}`;
}

export function convertTo24HourFormat(time: string): string {
  const [word, clock = ''] = time.split(' ');
  const [hourText = '', minute = ''] = clock.split(':');
  let hour = Number.parseInt(hourText, 10);
  if (word === strings('stringUtils.pmTitle') && hour < 12) {
    hour += 12;
  }
  if (word === strings('stringUtils.amTitle') && hour === 12) {
    hour = 0;
  }
  const converted = `${twoDigits(hour)}:${twoDigits(minute)}`;
  Log('convertTo24HourFormat', time, converted);
  return converted;
}

/** The columns of the clock-time picker: the two words, the hours 1 to 12, the minutes. */
export function getShutdownTimerData(): [words: string[], hours: number[], minutes: string[]] {
  return [
    [strings('stringUtils.amTitle'), strings('stringUtils.pmTitle')],
    Array.from({ length: 12 }, (_, index) => index + 1),
    Array.from({ length: 60 }, (_, minute) => twoDigits(minute)),
  ];
}

type PickerPositions = [word: number, hour: number, minute: number];

export function getSelectTimeIndex(hour: number, minute: number): PickerPositions {
  return [hour >= 12 ? 1 : 0, (hour + 11) % 12, minute];
}

/** The chosen time as "HH:mm". */
export function parseShutdownTimerData([word, hour, minute]: PickerPositions): string {
  return `${twoDigits(((hour + 1) % 12) + 12 * word)}:${twoDigits(minute)}`;
}
