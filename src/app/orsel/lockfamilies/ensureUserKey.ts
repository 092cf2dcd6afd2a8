import { D1_API } from '@orsel/cloud/api/D1_API';
import type { KeyServiceUserKey } from '@orsel/cloud/api/responses/d1';
import { computeCheckValue } from '@orsel/cloud/keys/checkValue';
import type { PhoneNumber } from '@orsel/cloud/keys/keyService';
import { Config } from '@orsel/foundation/session/Config';

/** The key of somebody who is to use a lock. Who never used the app gets one that waits. */
export async function ensureUserKey({
  phoneNumber,
  countryCode,
}: PhoneNumber): Promise<KeyServiceUserKey> {
  const { data: known } = await D1_API.AUTHENTICATE_GET_USER_KEY({ phoneNumber, countryCode });
  if (known?.userKeyLabel) {
    return known;
  }
  const session = Config.getInstance().getSessionId();
  const chkval = await computeCheckValue(session, phoneNumber, countryCode);
  const { data: made } = await D1_API.AUTHENTICATE_AGENT_CREATE_USER_KEY({
    phoneNumber,
    countryCode,
    chkval,
  });
  return made;
}
