import { nativeModule } from '../nativeModule';

/**
 * Temporary passwords, computed as the lock computes them: how, its maker's document tells. Anything else
 * gives passwords that no lock takes, without any failure. (The simulated locks have a way of their own.)
 *
 * Both times are texts of the phone's own clock: `start` "yyyy-MM-dd hh:mm", `baseTime` "2000-1-1 0:00".
 * From there a lock counts in steps of `timeStep` minutes. They are of the Gregorian calendar with 24 hours,
 * whatever the phone is set to (on iOS `DateFormatter` needs that calendar and the locale en_US_POSIX), and
 * as far apart as on a clock that nobody changes for the summer: read both as UTC.
 *
 * To be asked of the maker: whether a lock reads `start` by its own time zone. The phone may be in another
 * one; the app then warns, and leaves the text as it is.
 */
export interface OTPGeneratorModuleContract {
  /** `seed`: the lock's serial as plain text; for D1 locks its secret, 16 bytes in Base64, to be decoded first. */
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
   * The password again, from what its generation gave (`c`, `d` and `e` in this order). `seed` as for
   * `generateTempPwd`.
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
  /** The counter may have a fraction. */
  generateOTPForCounter(
    counter: number,
    secret: string,
    algorithm: string,
    digits: number,
  ): Promise<string>;
}

/** 1: the password opens once. */
export type OneTime = 0 | 1;

export interface TempPwd {
  tempPwd: string;
  randomB: number;
  /** Counter, duration and extension. */
  c: number;
  d: number;
  e: number;
}

export const OTPGeneratorModule = nativeModule<OTPGeneratorModuleContract>('OTPGeneratorModule');
