import { nativeModule } from '../nativeModule';

/** Temporary passwords, computed as the lock computes them. */
export interface OTPGeneratorModuleContract {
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
  /** The password again, from what its generation gave (`c`, `d` and `e` in this order). */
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
