import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { getCurrentLocal } from '@orsel/i18n/strings';
import { OrselAPI } from '../api/OrselAPI';
import { withCheckValue } from '../keys/checkValue';
import type { PhoneNumber } from '../keys/keyService';

/** Tells the cloud in which language to write to the user. `session` is empty before a sign-in. */
export async function uploadLocalLang({ countryCode, phoneNumber }: PhoneNumber, session: string) {
  const lang = getCurrentLocal();
  const answer = await OrselAPI.SET_LOCAL_LANG(
    await withCheckValue({ countryCode, phoneNumber, lang }),
    session,
  );
  globalSettingDao.setAppLocalLanguage(lang);
  return answer;
}
