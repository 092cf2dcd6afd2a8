import { uploadLocalLang } from '@orsel/cloud/account/appLanguage';
import { updateUserInfo } from '@orsel/cloud/account/userRecord';
import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import { Config } from '@orsel/foundation/session/Config';

/** Saves in the cloud whether locks open automatically for a phone nearby. Unrelated to remote unlocking. */
export async function setRemoteQuickUnLock(quickUnlock: boolean): Promise<boolean> {
  const session = Config.getInstance().getSessionId();
  await OrselAPI.SET_REMOTE_QUICK_UNLOCK({ quickUnlock });
  await updateUserInfo(session, { quickUnlock });
  return quickUnlock;
}

/** Reports the app's language to the cloud, which uses it for messages to the user. */
export async function uploadAppLocalLanguage(): Promise<void> {
  const config = Config.getInstance();
  const fullNumber = {
    countryCode: config.getCountryCode() ?? '',
    phoneNumber: config.getAccount(),
  };
  await uploadLocalLang(fullNumber, config.getSessionId());
}
