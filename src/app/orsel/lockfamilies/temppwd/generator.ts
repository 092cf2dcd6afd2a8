import { wrapNativeModule } from '@orsel/cloud/bridges/wrapNativeModule';
import { locks } from '@orsel/foundation/constants/locks';
import { getStampByData } from '@orsel/foundation/utils/DateTimeUtils';
import {
  type OneTime,
  OTPGeneratorModule,
  type TempPwd,
} from '@platform/native/OTPGeneratorModule';
import { pickerData } from './pickerData';

const { wrapAsync } = wrapNativeModule('OTPGeneratorModule', OTPGeneratorModule);
const generate = wrapAsync('generateTempPwd');
const generateGeneral = wrapAsync('generateTempPwdGeneral');
const recompute = wrapAsync('getCompleteTempPwd');
const recomputeGeneral = wrapAsync('getCompleteTempPwdGeneral');

export interface Validity {
  /** "yyyy-MM-dd hh:mm" in the phone's time zone. */
  readonly start: string;
  /** Position of the validity period in `pickerData`. */
  readonly index: number;
  readonly oneTime: OneTime;
}

/** Stored in the history, so that the password can be computed again. */
export interface TempPwdParams {
  readonly counter: string | number;
  readonly randomB: string | number;
  readonly duration: string | number;
  /** An additional value that only the generator uses. */
  readonly extend: string | number;
}

/** The secret that a Tolvin or D1 lock shares with its users. */
export interface Secret {
  /** Serial number of a Tolvin lock. For a D1 lock, the result of `fetchD1PasswordSeed`. */
  readonly seed: string;
  /** Management password of a Tolvin lock. For a D1 lock, its password for remote unlocking. */
  readonly lockPwd: string;
  readonly isD1: boolean;
}

export interface GeneralSecret {
  readonly lockSn: string;
  /** The user's own password on the lock. May be empty. */
  readonly userPwd: string;
  /** The user's ID on the lock. */
  readonly localUid: number;
  /** 20 bytes in Base64. */
  readonly unlockKey: string;
}

/** `randomB`: a number from 0 to 9. Passwords with the same validity differ only because of it. */
export async function generateTempPwd(
  { seed, lockPwd, isD1 }: Secret,
  randomB: number,
  validity: Validity,
): Promise<TempPwd> {
  return generate(seed, lockPwd, randomB, ...toValidityArgs(validity), isD1);
}

export async function generateTempPwdGeneral(
  { lockSn, userPwd, localUid, unlockKey }: GeneralSecret,
  randomB: number,
  validity: Validity,
): Promise<TempPwd> {
  return generateGeneral(
    lockSn,
    userPwd,
    randomB,
    ...toValidityArgs(validity),
    localUid,
    unlockKey,
  );
}

/** Computes a password again. */
export function getCompleteTempPwd({ seed, lockPwd, isD1 }: Secret, params: TempPwdParams) {
  return recompute(seed, lockPwd, ...toNumbers(params), isD1);
}

export function getCompleteTempPwdGeneral(
  { lockSn, userPwd, localUid, unlockKey }: GeneralSecret,
  params: TempPwdParams,
) {
  return recomputeGeneral(lockSn, userPwd, ...toNumbers(params), localUid, unlockKey);
}

export const generateOTPForCounter = wrapAsync('generateOTPForCounter');

/** Throws for values that no lock supports, because web pages may pass any value. */
function toValidityArgs({ start, index, oneTime }: Validity) {
  if (!(index in pickerData.data)) {
    throw new Error(`There is no validity period ${index}`);
  }
  if (Number.isNaN(getStampByData(start))) {
    throw new Error('The start of the validity period is invalid');
  }
  return [locks.LOCK_OTP_TIME_STEP, start, locks.LOCK_BASE_TIME, index, oneTime] as const;
}

function toNumbers({ counter, randomB, duration, extend }: TempPwdParams) {
  return [Number(counter), Number(randomB), Number(duration), Number(extend)] as const;
}
