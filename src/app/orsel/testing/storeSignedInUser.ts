import { saveCertInfo, setUserInfo } from '@orsel/cloud/account/userRecord';
import type { KnownPhoneCert } from '@orsel/cloud/api/responses/account';
import type { UserInfo } from '@orsel/foundation/session/UserInfo';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';

/** Stores the user on the phone, so that the app is already signed in when it starts next. */
export function storeSignedInUser(user: UserInfo, certificate?: KnownPhoneCert): void {
  globalSettingDao.setPrivacy(true);
  globalSettingDao.setLastAccount(user.account);
  // True: the user has signed in since the update that required a new sign-in.
  globalSettingDao.setLoginAgainNewVersionApp(true);
  setUserInfo(user);
  saveCertInfo(user.account, certificate);
}
