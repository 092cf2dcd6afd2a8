import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { Config } from '@orsel/foundation/session/Config';
import { currentSignInId } from '@orsel/foundation/session/signOutCallbacks';
import { getStampByData } from '@orsel/foundation/utils/DateTimeUtils';
import type { TempPwd } from '@platform/native/OTPGeneratorModule';
import type { Validity } from './generator';
import type { TempPwdRow } from './history';
import { pickerData } from './pickerData';

/** What the history shows of a password: so many characters at its ends, with stars between them. */
export type Mask = readonly [first: number, stars: string, last: number];

interface NewPassword {
  readonly lockSn: string;
  readonly validity: Validity;
  /** Whether a lock password went into it, without which it can't be revealed. */
  readonly inputPwd?: boolean;
  /** By these ends a screen finds out whether a revealed password is the right one. */
  readonly mask?: Mask;
}

/**
 * Puts a new password into the lock's history, masked, and gives the record with the whole password.
 * `generate` may take its time and ask the cloud.
 */
export async function createTempPwd(
  { lockSn, validity, inputPwd = true, mask = [2, '****', 2] }: NewPassword,
  generate: () => Promise<TempPwd>,
): Promise<TempPwdRow> {
  const signInId = currentSignInId();
  const userId = Config.getInstance().getUserId();
  const { tempPwd, randomB, c, d, e } = await generate();
  if (currentSignInId() !== signInId) {
    throw new Error('The user has signed out');
  }
  const row = await DBUtils.getTempPwdHelper().saveIfPossible({
    userId,
    lockSn,
    tempPwd: masked(tempPwd, mask),
    randomB,
    counter: String(c),
    duration: d,
    extend: String(e),
    effectiveTime: new Date(getStampByData(validity.start)),
    createTime: new Date(),
    timeLimit: pickerData.data[validity.index],
    tempPwdType: validity.oneTime,
    inputPwd,
  });
  return { ...row, tempPwd };
}

const masked = (password: string, [first, stars, last]: Mask) =>
  password.slice(0, first) + stars + password.slice(-last);

/** What tells the lock's next password from the last one: it counts from 0 to 9 and begins anew. */
export async function nextRandomB(lockSn: string): Promise<number> {
  const newest = await DBUtils.getTempPwdHelper().getNewest(lockSn);
  return newest ? (newest.randomB + 1) % 10 : 0;
}
