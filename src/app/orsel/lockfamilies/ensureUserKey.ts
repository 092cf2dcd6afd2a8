import { D1_API } from '@orsel/cloud/api/D1_API';
import type { KeyServiceUserKey } from '@orsel/cloud/api/responses/d1';
import { computeCheckValue } from '@orsel/cloud/keys/checkValue';
import type { PhoneNumber } from '@orsel/cloud/keys/keyService';
import { Config } from '@orsel/foundation/session/Config';

/** Returns the key of a future lock user. If they have never used the app, the cloud creates one for them. */
export async function ensureUserKey({
  phoneNumber,
  countryCode,
}: PhoneNumber): Promise<KeyServiceUserKey> {
  const { data: existing } = await D1_API.AUTHENTICATE_GET_USER_KEY({ phoneNumber, countryCode });
  if (existing?.userKeyLabel) {
    return existing;
  }
  const session = Config.getInstance().getSessionId();
  const chkval = await computeCheckValue(session, phoneNumber, countryCode);
  const { data: created } = await D1_API.AUTHENTICATE_AGENT_CREATE_USER_KEY({
    phoneNumber,
    countryCode,
    chkval,
  });
  return created;
}
