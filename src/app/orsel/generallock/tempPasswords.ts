import { QEVManager } from '@orsel/cloud/keys/QEVManager';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { Config } from '@orsel/foundation/session/Config';
import { currentUserSettings } from '@orsel/foundation/storage/currentUserSettings';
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
import { getSharedKeys } from './shared/lockKeys';

type Card = CardDeviceInfoModel;

async function fetchSecret(
  { lockSn, deviceId }: Pick<Card, 'lockSn' | 'deviceId'>,
  userPwd: string,
): Promise<GeneralSecret> {
  const { unlockKey, localUid } = await getSharedKeys(deviceId);
  return { lockSn, userPwd, localUid: Number.parseInt(localUid, 10) || 0, unlockKey };
}

/** `pagePwdCount`: number of passwords that aren't in the history. */
async function generate(card: Card, userPwd: string, validity: Validity, pagePwdCount = 0) {
  const [secret, randomB] = await Promise.all([
    fetchSecret(card, userPwd),
    nextRandomB(card.lockSn),
  ]);
  return generateTempPwdGeneral(secret, (randomB + pagePwdCount) % 10, validity);
}

/** Generates a password and adds it to the history, with most digits masked. */
export const generateGeneralOTPPwd = (card: Card, userPwd: string, validity: Validity) =>
  createTempPwd(
    { lockSn: card.lockSn, validity, inputPwd: userPwd !== '', mask: [3, '*****', 4] },
    () => generate(card, userPwd, validity),
  );

/**
 * Generates a password for a web page, which keeps its own history. The app only counts these passwords, so that
 * they differ. Otherwise, a new one could equal a used or revoked one, which the lock rejects.
 */
export async function generateForPage(card: Card, userPwd: string, validity: Validity) {
  const settings = currentUserSettings();
  const count = await settings.getPageTempPwdCount(card.lockSn);
  const password = await generate(card, userPwd, validity, count);
  settings.setPageTempPwdCount(card.lockSn, count + 1);
  const { start: validDateStr, index: duration, oneTime } = validity;
  // The page expects these fields, with `e` as a string. `duration` is the position of the validity period in
  // `pickerData`, not its length.
  return { ...password, e: String(password.e), validDateStr, duration, oneTime, type: 1 };
}

/** Returns the full password of a history row. A wrong `userPwd` causes no error, but a different result. */
export const openCompleteGeneralPassword = async (row: TempPwdRow, userPwd: string, card: Card) =>
  getCompleteTempPwdGeneral(
    await fetchSecret({ lockSn: row.lockSn, deviceId: card.deviceId }, userPwd),
    row,
  );

/** Parameters that the web page has stored to compute a password again. */
export interface PageTempPwdParams extends TempPwdParams {
  /** The user's own password on the lock, despite the name. */
  readonly managerPwd: string;
}

export const recomputeForPage = async (params: PageTempPwdParams, card: Card) =>
  getCompleteTempPwdGeneral(await fetchSecret(card, params.managerPwd), params);

/**
 * Creates the signature with which a web page revokes a password. `encPwd`: the encrypted password, or a JSON
 * record that contains it and its key.
 */
export async function signRevocation(encPwd: string) {
  const signData = encPwd.includes('encAesKey')
    ? stringOrUndefined(parseJsonObject(encPwd).data)
    : encPwd;
  const userKeyLabel = Config.getInstance().getUserKeyLabel();
  if (!signData || !userKeyLabel) {
    throw new Error('The data to sign or the key is missing');
  }
  const request = { signData, userKeyLabel, isBase64Data: true };
  return { sign: await new QEVManager().signDataWithUserKey(request), encPwd };
}
