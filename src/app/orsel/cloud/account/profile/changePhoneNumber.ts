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
import { setUserInfo, userInSession } from '../userRecord';

/** A new number with the code that was sent there. */
export interface VerifiedPhoneNumber extends PhoneNumber {
  readonly code: string;
  readonly secretCode: string;
}

/** The user stays signed in, and keeps their settings. */
export async function changePhoneNumber(proved: VerifiedPhoneNumber): Promise<true> {
  const session = Config.getInstance().getSessionId();
  const { phoneNumber, countryCode } = proved;
  await verifyOnFailure<unknown>(OrselAPI.CHANGE_PHONENUMBER(proved, session), async () => {
    const owner = await fetchUserId({ phoneNumber, countryCode });
    return owner === Config.getInstance().getUserInfo()?.userId;
  });
  const user = await userInSession(session);
  if (user) {
    await moveUserSettings(user, proved);
  }
  AppEventBus.emit(EventType.EVENT_TYPE_ON_UPDATE_ACCOUNT_INFO);
  return true;
}

/** The old settings go last: whenever the app is closed on the way, the next start finds a user. */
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
  if (newPrefix !== oldPrefix) {
    await removeDataWithKeys(oldKeys);
  }
}
