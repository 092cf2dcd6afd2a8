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
const complete = wrapAsync('getCompleteTempPwd');
const completeGeneral = wrapAsync('getCompleteTempPwdGeneral');

/** When a temporary password is valid, as the user chose it. */
export interface Validity {
  /** "yyyy-MM-dd hh:mm" of the phone's time. */
  readonly start: string;
  /** Of a period in `pickerData`. */
  readonly index: number;
  readonly oneTime: OneTime;
}

/** What a password can be computed from again: the generator gave these, and the history has them. */
export interface TempPwdParams {
  readonly counter: string | number;
  readonly randomB: string | number;
  readonly duration: string | number;
  readonly extend: string | number;
}

/** What a password depends on besides: the lock, and somebody's password on it. */
export interface Secret {
  /** The serial of a Tolvin lock; for a D1 lock the secret that only its users can read. */
  readonly seed: string;
  readonly lockPwd: string;
  readonly isD1: boolean;
}

export interface GeneralSecret {
  readonly lockSn: string;
  /** The user's own password on the lock; may be empty. */
  readonly userPwd: string;
  /** The user's number on the lock. */
  readonly localUid: number;
  /** Base64 of 20 bytes. */
  readonly unlockKey: string;
}

/** `randomB` (0 to 9) tells passwords apart that are valid at the same time. */
export async function generateTempPwd(
  { seed, lockPwd, isD1 }: Secret,
  randomB: number,
  validity: Validity,
): Promise<TempPwd> {
  return generate(seed, lockPwd, randomB, ...validityArgs(validity), isD1);
}

export async function generateTempPwdGeneral(
  { lockSn, userPwd, localUid, unlockKey }: GeneralSecret,
  randomB: number,
  validity: Validity,
): Promise<TempPwd> {
  return generateGeneral(lockSn, userPwd, randomB, ...validityArgs(validity), localUid, unlockKey);
}

/** The password again. With another lock password it gives another one, and no failure. */
export function getCompleteTempPwd({ seed, lockPwd, isD1 }: Secret, params: TempPwdParams) {
  return complete(seed, lockPwd, ...numbersOf(params), isD1);
}

export function getCompleteTempPwdGeneral(
  { lockSn, userPwd, localUid, unlockKey }: GeneralSecret,
  params: TempPwdParams,
) {
  return completeGeneral(lockSn, userPwd, ...numbersOf(params), localUid, unlockKey);
}

/** The plain algorithm, for the test screen. */
export const generateOTPForCounter = wrapAsync('generateOTPForCounter');

/** Fails for a validity that no lock knows: a web page may have named it. */
function validityArgs({ start, index, oneTime }: Validity) {
  if (!(index in pickerData.data)) {
    throw new Error(`There is no validity period ${index}`);
  }
  if (Number.isNaN(getStampByData(start))) {
    throw new Error('The start of the validity is no date');
  }
  return [locks.LOCK_OTP_TIME_STEP, start, locks.LOCK_BASE_TIME, index, oneTime] as const;
}

function numbersOf({ counter, randomB, duration, extend }: TempPwdParams) {
  return [Number(counter), Number(randomB), Number(duration), Number(extend)] as const;
}
