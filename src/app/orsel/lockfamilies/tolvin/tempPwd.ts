import { locks } from '@orsel/foundation/constants/locks';
import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { createTempPwd } from '../temppwd/createTempPwd';
import { fetchD1PasswordSeed } from '../temppwd/fetchD1PasswordSeed';
import {
  generateOTPForCounter,
  generateTempPwd,
  getCompleteTempPwd,
  type Validity,
} from '../temppwd/generator';
import type { TempPwdRow } from '../temppwd/history';

const HISTORY_MAX_AGE_MS = 30 * 24 * 60 * 60 * 1000;
const OLD_PASSWORD_INTERVAL_S = 600;

/**
 * Generates a password and adds it to the lock's history. Works offline, because the password only depends on
 * the lock's serial number and management password.
 */
export const generateTolvinOTPPwd = (lockSn: string, lockPwd: string, validity: Validity) =>
  createTempPwd({ lockSn, validity }, () =>
    // 0: Tolvin passwords have no sequence number.
    generateTempPwd({ seed: lockSn, lockPwd, isD1: false }, 0, validity),
  );

export const generateOTPPwdOld = (secret: string, algorithm: string, digits: number) =>
  generateOTPForCounter(Date.now() / 1000 / OLD_PASSWORD_INTERVAL_S, secret, algorithm, digits);

export async function deleteTempPwd30DaysAgo(): Promise<void> {
  await DBUtils.getTempPwdHelper().deleteByDaysAgo(new Date(Date.now() - HISTORY_MAX_AGE_MS));
}

export interface TempPwdLock {
  readonly lockSn: string;
  readonly architectureType: string;
}

/**
 * Returns the full password of a history row. If `lockPwd` is wrong, the result is a wrong password, not an
 * error.
 */
export async function openCompletePassword(
  row: TempPwdRow,
  lockPwd: string,
  { lockSn, architectureType }: TempPwdLock,
): Promise<string> {
  const isD1 = architectureType === locks.LOCK_ARCHITECTURE_TYPE.D1;
  const seed = isD1 ? await fetchD1PasswordSeed(lockSn) : row.lockSn;
  return getCompleteTempPwd({ seed, lockPwd, isD1 }, row);
}
