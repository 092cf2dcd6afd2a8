import { locks } from '@orsel/foundation/constants/locks';
import { configs } from '@orsel/foundation/environment';
import { Config } from '@orsel/foundation/session/Config';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import type { KnownPhoneCert } from '../api/answers/account';
import { OrselAPI } from '../api/OrselAPI';
import { checked } from './checkValue';

/** What an account is found by. Check values cover the two in this order. */
export type PhoneNumber = {
  readonly phoneNumber: string;
  /** Digits only. */
  readonly countryCode: string;
};

/** The name under which the key service knows the user. */
export const ownerOf = ({ phoneNumber, countryCode }: PhoneNumber) => countryCode + phoneNumber;

/** Opens the key service for the account; from then on its keys can be used. */
export async function initQEV(number: PhoneNumber): Promise<void> {
  const { data: ticket } = await OrselAPI.QEV_GET_TICKET(await checked(number));
  const { qevPath, qev_token_svc_url, qev_url, qev_key_url } = configs;
  const session = await PeripheralBleService.getInstance().initQEV(
    qevPath,
    qev_token_svc_url,
    qev_url,
    qev_key_url,
    ticket,
  );
  Config.getInstance().setQevSessionId(session);
}

/** Whether the user's key can be used on this phone; else it has to be restored. */
export async function isKeyUsable(keyLabel: string, userId: number): Promise<boolean> {
  const state = await PeripheralBleService.getInstance().checkUserKeyLabelState(keyLabel, userId);
  return state === '0';
}

/** The account's certificates for phone keys of this type. */
export async function phoneCerts(
  number: PhoneNumber,
  connectType: number = locks.USE_LOCAL_KEY_TYPE.QEV,
): Promise<KnownPhoneCert[]> {
  const { data } = await OrselAPI.GET_CERT_INFO(await checked({ ...number, connectType }));
  return data ?? [];
}
