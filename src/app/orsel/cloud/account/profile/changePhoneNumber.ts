import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { verifyOnFailure } from '@orsel/foundation/results/verifyOnFailure';
import { Config } from '@orsel/foundation/session/Config';
import type { UserInfo } from '@orsel/foundation/session/UserInfo';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import {
  getAllKeys,
  readStorageForString,
  removeDataWithKeys,
  writeStorageForStringV2,
} from '@orsel/foundation/storage/StorageUtils';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import { OrselAPI } from '../../api/OrselAPI';
import type { PhoneNumber } from '../../keys/keyService';
import { fetchUserId } from '../fetchUserId';
import { getUserInSession, setUserInfo } from '../userRecord';

/**
 * A new phone number, with the code from the SMS. The cloud returned `secretCode` when it sent the SMS.
 */
export interface VerifiedPhoneNumber extends PhoneNumber {
  readonly code: string;
  readonly secretCode: string;
}

/** The user stays signed in and keeps their settings. */
export async function changePhoneNumber(verified: VerifiedPhoneNumber): Promise<true> {
  const session = Config.getInstance().getSessionId();
  const { phoneNumber, countryCode } = verified;
  await verifyOnFailure<unknown>(OrselAPI.CHANGE_PHONENUMBER(verified, session), async () => {
    // If the response was lost, checks whether the new number already belongs to the user.
    const owner = await fetchUserId({ phoneNumber, countryCode });
    return owner === Config.getInstance().getUserInfo()?.userId;
  });
  const user = await getUserInSession(session);
  if (user) {
    await moveUserSettings(user, verified);
  }
  AppEventBus.emit(EventType.EVENT_TYPE_ON_UPDATE_ACCOUNT_INFO);
  return true;
}

/**
 * Copies all settings before it deletes the old ones, so that the user stays signed in even if the app is
 * closed halfway.
 */
async function moveUserSettings(user: UserInfo, { phoneNumber, countryCode }: PhoneNumber) {
  const oldPrefix = `${CommonUtils.encryptAccount(user.account)}`;
  const newPrefix = `${CommonUtils.encryptAccount(phoneNumber)}`;
  const oldKeys = (await getAllKeys()).filter((key) => key.startsWith(oldPrefix));
  for (const key of oldKeys) {
    const text = await readStorageForString(key);
    if (text !== null) {
      await writeStorageForStringV2(newPrefix + key.slice(oldPrefix.length), text);
    }
  }
  setUserInfo({ ...user, account: phoneNumber, countryCode });
  globalSettingDao.setLastAccount(phoneNumber, countryCode);
  // The prefix stays the same if only the country code changes.
  if (newPrefix !== oldPrefix) {
    await removeDataWithKeys(oldKeys);
  }
}
