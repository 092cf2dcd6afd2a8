import { QEVManager } from '@orsel/cloud/keys/QEVManager';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { Config } from '@orsel/foundation/session/Config';
import { parseJsonObject, stringOrUndefined } from '@orsel/foundation/utils/parseJsonObject';
import { createTempPwd, nextRandomB } from '@orsel/lockfamilies/temppwd/createTempPwd';
import {
  type GeneralSecret,
  generateTempPwdGeneral,
  getCompleteTempPwdGeneral,
  type TempPwdParams,
  type Validity,
} from '@orsel/lockfamilies/temppwd/generator';
import type { TempPwdRow } from '@orsel/lockfamilies/temppwd/history';
import { getUnlockKey } from './shared/lockKeys';

type Card = CardDeviceInfoModel;

/** What the lock and the signed-in user share; `userPwd`, the user's own, may be empty. */
async function secretOf(
  { lockSn, deviceId }: Pick<Card, 'lockSn' | 'deviceId'>,
  userPwd: string,
): Promise<GeneralSecret> {
  const { unlockKey, localUid } = await getUnlockKey(deviceId);
  return { lockSn, userPwd, localUid: Number.parseInt(localUid, 10) || 0, unlockKey };
}

async function generate(card: Card, userPwd: string, validity: Validity) {
  const [secret, randomB] = await Promise.all([secretOf(card, userPwd), nextRandomB(card.lockSn)]);
  return generateTempPwdGeneral(secret, randomB, validity);
}

/** Puts it into the history too, where its middle is masked. */
export const generateGeneralOTPPwd = (card: Card, userPwd: string, validity: Validity) =>
  createTempPwd(
    { lockSn: card.lockSn, validity, inputPwd: userPwd !== '', mask: [3, '*****', 4] },
    () => generate(card, userPwd, validity),
  );

/** For the web page, which keeps a history of its own. */
export async function generateForPage(card: Card, userPwd: string, validity: Validity) {
  const password = await generate(card, userPwd, validity);
  const { start: validDateStr, index: duration, oneTime } = validity;
  return { ...password, e: String(password.e), validDateStr, duration, oneTime, type: 1 };
}

/** The whole password of a row of the history. With another lock password it is another one. */
export const openCompleteGeneralPassword = async (row: TempPwdRow, userPwd: string, card: Card) =>
  getCompleteTempPwdGeneral(
    await secretOf({ lockSn: row.lockSn, deviceId: card.deviceId }, userPwd),
    row,
  );

/** The same from what the web page has kept of it. */
export interface PageTempPwdParams extends TempPwdParams {
  readonly managerPwd: string;
}

export const completeForPage = async (params: PageTempPwdParams, card: Card) =>
  getCompleteTempPwdGeneral(await secretOf(card, params.managerPwd), params);

/**
 * With it the web page revokes a password. `encPwd` is the enciphered password, or the JSON record in
 * which it stands beside its key.
 */
export async function signRevocation(encPwd: string) {
  const signData = encPwd.includes('encAesKey')
    ? stringOrUndefined(parseJsonObject(encPwd).data)
    : encPwd;
  const userKeyLabel = Config.getInstance().getUserKeyLabel();
  if (!signData || !userKeyLabel) {
    throw new Error('There is nothing to sign, or no key');
  }
  const request = { signData, userKeyLabel, isBase64Data: true };
  return { sign: await new QEVManager().signDataWithUserKey(request), encPwd };
}
