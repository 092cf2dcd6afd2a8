import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { getCurrentLocal } from '@orsel/i18n/strings';
import { OrselAPI } from '../api/OrselAPI';
import { withCheckValue } from '../keys/checkValue';
import type { PhoneNumber } from '../keys/keyService';

/**
 * Reports the app's language, which the cloud uses for messages to the user. `session` is empty before
 * sign-in.
 */
export async function uploadLocalLang({ countryCode, phoneNumber }: PhoneNumber, session: string) {
  const lang = getCurrentLocal();
  const response = await OrselAPI.SET_LOCAL_LANG(
    await withCheckValue({ countryCode, phoneNumber, lang }),
    session,
  );
  globalSettingDao.setAppLocalLanguage(lang);
  return response;
}
