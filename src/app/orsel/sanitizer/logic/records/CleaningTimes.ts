import type { DataReader } from '../protocol/DataReader';

/** When a sanitizer disinfects and cleans by itself. Times are whole hours, durations minutes. */
export type CleaningTimes = ReturnType<typeof readCleaningTimes>;

const DISINFECTIONS = 3;

export function readCleaningTimes(data: DataReader) {
  return {
    firstDisinfectStatus: data.u8(),
    firstDisinfectTime: data.u8(),
    firstDisinfectDuration: data.u8(),
    secondDisinfectStatus: data.u8(),
    secondDisinfectTime: data.u8(),
    secondDisinfectDuration: data.u8(),
    thirdDisinfectStatus: data.u8(),
    thirdDisinfectTime: data.u8(),
    thirdDisinfectDuration: data.u8(),
    autoCleanStartTime: data.u8(),
    autoCleanEndTime: data.u8(),
    /** Whether the sanitizer disinfects at all; -1 when it has no switch for that. */
    disinfectStatus: data.left > 0 ? data.u8() : -1,
  };
}

/** `hours` are those at which it disinfects, three at most; the duration stands with each of them. */
export function cleaningTimesBytes(
  hours: readonly number[],
  duration: number,
  cleanStartHour: number,
  cleanEndHour: number,
): number[] {
  const disinfections = Array.from({ length: DISINFECTIONS }, (_, slot) => {
    const hour = hours[slot];
    return hour === undefined ? [0, 0, duration] : [1, hour, duration];
  });
  return [...disinfections.flat(), cleanStartHour, cleanEndHour];
}

/** Other cleaning hours; the disinfections stay as the sanitizer has told them. */
export const withCleaningHours = (
  times: CleaningTimes,
  cleanStartHour: number,
  cleanEndHour: number,
): number[] => [
  ...[times.firstDisinfectStatus, times.firstDisinfectTime, times.firstDisinfectDuration],
  ...[times.secondDisinfectStatus, times.secondDisinfectTime, times.secondDisinfectDuration],
  ...[times.thirdDisinfectStatus, times.thirdDisinfectTime, times.thirdDisinfectDuration],
  ...[cleanStartHour, cleanEndHour],
];
