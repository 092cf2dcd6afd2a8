import { uploadLocalLang } from '@orsel/cloud/account/appLanguage';
import { updateUserInfo } from '@orsel/cloud/account/userRecord';
import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import { Config } from '@orsel/foundation/session/Config';

/** The user's record keeps the wish too, here and in the cloud. */
export async function setRemoteQuickUnLock(quickUnlock: boolean): Promise<boolean> {
  const session = Config.getInstance().getSessionId();
  await OrselAPI.SET_REMOTE_QUICK_UNLOCK({ quickUnlock });
  await updateUserInfo(session, { quickUnlock });
  return quickUnlock;
}

/** The user has changed the app's language: the cloud is to write to them in the new one. */
export async function uploadAppLocalLanguage(): Promise<void> {
  const config = Config.getInstance();
  const number = {
    countryCode: config.getCountryCode() ?? '',
    phoneNumber: config.getAccount(),
  };
  await uploadLocalLang(number, config.getSessionId());
}
