import type { DataReader } from '../protocol/DataReader';

/**
 * When a sanitizer disinfects the air, and when it cleans itself (`autoClean…`). Times are whole hours,
 * durations are minutes.
 */
export type CleaningTimes = ReturnType<typeof readCleaningTimes>;

const MAX_DISINFECTIONS = 3;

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
    /** 1 if automatic disinfection is on. -1 if the sanitizer has no switch for it. */
    disinfectStatus: data.remaining > 0 ? data.u8() : -1,
  };
}

/** `hours` are the start times of up to three disinfections. Each disinfection lasts `duration` minutes. */
export function encodeCleaningTimes(
  hours: readonly number[],
  duration: number,
  cleanStartHour: number,
  cleanEndHour: number,
): number[] {
  const disinfections = Array.from({ length: MAX_DISINFECTIONS }, (_, slot) => {
    const hour = hours[slot];
    return hour === undefined ? [0, 0, duration] : [1, hour, duration];
  });
  return [...disinfections.flat(), cleanStartHour, cleanEndHour];
}

/** Encodes `times` with other cleaning hours. The disinfections stay the same. */
export const encodeWithNewCleaningHours = (
  times: CleaningTimes,
  cleanStartHour: number,
  cleanEndHour: number,
): number[] => [
  ...[times.firstDisinfectStatus, times.firstDisinfectTime, times.firstDisinfectDuration],
  ...[times.secondDisinfectStatus, times.secondDisinfectTime, times.secondDisinfectDuration],
  ...[times.thirdDisinfectStatus, times.thirdDisinfectTime, times.thirdDisinfectDuration],
  ...[cleanStartHour, cleanEndHour],
];
