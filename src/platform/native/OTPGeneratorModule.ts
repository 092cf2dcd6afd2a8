import { nativeModule } from '../nativeModule';

/**
 * Generates temporary passwords with the algorithm of the locks, which their manufacturer documents. A
 * mistake in the implementation causes no error here, but locks reject the passwords. (The simulated locks
 * use an algorithm of their own.)
 *
 * `randomB` is a sequence number from 0 to 9, `validityIndex` the position of the chosen duration in the
 * app's list.
 *
 * Both times are strings in the phone's local time: `start` is "yyyy-MM-dd hh:mm", `baseTime` is "2000-1-1
 * 0:00". The lock counts steps of `timeStep` minutes from `baseTime`. The strings always use the Gregorian
 * calendar and 24 hours, regardless of the phone's settings. (On iOS, set this calendar and the locale
 * en_US_POSIX in the `DateFormatter`.) Parse both as UTC, so that daylight saving time doesn't change their
 * difference.
 *
 * To be clarified with the manufacturer: does the lock read `start` in its own time zone? If the phone is in
 * another time zone, the app shows a warning, but doesn't convert the time.
 */
export interface OTPGeneratorModuleContract {
  /**
   * `seed` is the lock's serial number as plain text. For a D1 lock, `seed` is the lock's secret: 16 bytes in
   * Base64, which must be decoded first.
   */
  generateTempPwd(
    seed: string,
    lockPassword: string,
    randomB: number,
    timeStep: number,
    start: string,
    baseTime: string,
    validityIndex: number,
    oneTime: OneTime,
    isD1: boolean,
  ): Promise<TempPwd>;
  /** For General locks. `userPassword` and `localUid` are the password and the ID of the user on the lock. */
  generateTempPwdGeneral(
    lockSn: string,
    userPassword: string,
    randomB: number,
    timeStep: number,
    start: string,
    baseTime: string,
    validityIndex: number,
    oneTime: OneTime,
    localUid: number,
    unlockKeyBase64: string,
  ): Promise<TempPwd>;
  /**
   * Generates an earlier password again. Pass `c`, `d` and `e` of its `TempPwd` as `counter`, `duration` and
   * `extend`. `seed` is the same as for `generateTempPwd`.
   */
  getCompleteTempPwd(
    seed: string,
    lockPassword: string,
    counter: number,
    randomB: number,
    duration: number,
    extend: number,
    isD1: boolean,
  ): Promise<string>;
  getCompleteTempPwdGeneral(
    lockSn: string,
    userPassword: string,
    counter: number,
    randomB: number,
    duration: number,
    extend: number,
    localUid: number,
    unlockKeyBase64: string,
  ): Promise<string>;
  /**
   * Generates a password with HOTP (RFC 4226), for an older test screen. `counter` is the time in steps of
   * ten minutes. It has a fraction, which the algorithm ignores.
   */
  generateOTPForCounter(
    counter: number,
    secret: string,
    algorithm: string,
    digits: number,
  ): Promise<string>;
}

/** 1 if the password works only once. */
export type OneTime = 0 | 1;

export interface TempPwd {
  tempPwd: string;
  /** A sequence number, not a random one. */
  randomB: number;
  /** Passed to `getCompleteTempPwd` as `counter`, `duration` and `extend`. */
  c: number;
  d: number;
  e: number;
}

export const OTPGeneratorModule = nativeModule<OTPGeneratorModuleContract>('OTPGeneratorModule');
