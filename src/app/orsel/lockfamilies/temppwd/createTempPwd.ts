import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { Config } from '@orsel/foundation/session/Config';
import { currentSignInId } from '@orsel/foundation/session/signOutCallbacks';
import { getStampByData } from '@orsel/foundation/utils/DateTimeUtils';
import type { TempPwd } from '@platform/native/OTPGeneratorModule';
import type { Validity } from './generator';
import type { TempPwdRow } from './history';
import { pickerData } from './pickerData';

/** How the history masks a password: `[2, '****', 2]` shows the first two and the last two digits. */
export type Mask = readonly [first: number, stars: string, last: number];

interface NewPassword {
  readonly lockSn: string;
  readonly validity: Validity;
  /** True if a lock password is needed to reveal the temporary password. */
  readonly inputPwd?: boolean;
  /** When the user reveals the password, the visible digits also show whether the lock password was right. */
  readonly mask?: Mask;
}

/**
 * Generates a password and adds it to the lock's history, masked. Resolves to the new row with the full
 * password.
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
    tempPwd: maskPassword(tempPwd, mask),
    randomB,
    counter: String(c),
    duration: d,
    extend: String(e),
    effectiveTime: new Date(getStampByData(validity.start)),
    createTime: new Date(),
    // The label of the validity period, e.g. "2 小时".
    timeLimit: pickerData.data[validity.index],
    tempPwdType: validity.oneTime,
    inputPwd,
  });
  return { ...row, tempPwd };
}

const maskPassword = (password: string, [first, stars, last]: Mask) =>
  password.slice(0, first) + stars + password.slice(-last);

/** Not random: counts from 0 to 9, so that successive passwords with the same validity differ. */
export async function nextRandomB(lockSn: string): Promise<number> {
  const newest = await DBUtils.getTempPwdHelper().getNewest(lockSn);
  return newest ? (newest.randomB + 1) % 10 : 0;
}
