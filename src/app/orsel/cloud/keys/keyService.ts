import { locks } from '@orsel/foundation/constants/locks';
import { configs } from '@orsel/foundation/environment';
import { Config } from '@orsel/foundation/session/Config';
import { currentSignInId, onSignOut } from '@orsel/foundation/session/signOutCallbacks';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import { OrselAPI } from '../api/OrselAPI';
import type { KnownPhoneCert } from '../api/responses/account';
import { withCheckValue } from './checkValue';

/** What an account is found by. Check values cover the two in this order. */
export type PhoneNumber = {
  readonly phoneNumber: string;
  /** Digits only. */
  readonly countryCode: string;
};

/** The name under which the key service knows the user. */
export const keyServiceAccount = ({ phoneNumber, countryCode }: PhoneNumber) =>
  countryCode + phoneNumber;

/** The signed-in user's. */
export function currentPhoneNumber(): PhoneNumber {
  const config = Config.getInstance();
  return { phoneNumber: config.getAccount(), countryCode: config.getCountryCode() ?? '' };
}

/** Those under way, by the name of the user. */
const pendingOpenings = new Map<string, Promise<string>>();

/**
 * Opens the key service for the account, and gives the session; from then on its keys can be used. Whoever
 * comes meanwhile shares the opening.
 */
export function initQEV(number: PhoneNumber): Promise<string> {
  const owner = keyServiceAccount(number);
  const opening =
    pendingOpenings.get(owner) ?? open(number).finally(() => pendingOpenings.delete(owner));
  pendingOpenings.set(owner, opening);
  return opening;
}

async function open(number: PhoneNumber): Promise<string> {
  const signInId = currentSignInId();
  onSignOut(clearSession);
  const { data: ticket } = await OrselAPI.QEV_GET_TICKET(await withCheckValue(number));
  const { qevPath, qev_token_svc_url, qev_url, qev_key_url } = configs;
  const session = await PeripheralBleService.getInstance().initQEV(
    qevPath,
    qev_token_svc_url,
    qev_url,
    qev_key_url,
    ticket,
  );
  if (currentSignInId() === signInId) {
    Config.getInstance().setQevSessionId(session);
  }
  return session;
}

function clearSession() {
  pendingOpenings.clear();
  Config.getInstance().setQevSessionId('');
}

/** Whether the user's key can be used on this phone; else it has to be restored. */
export async function isKeyUsable(keyLabel: string, userId: number): Promise<boolean> {
  const state = await PeripheralBleService.getInstance().checkUserKeyLabelState(keyLabel, userId);
  return state === '0';
}

/** The account's certificates for phone keys of this type. */
export async function fetchPhoneCerts(
  number: PhoneNumber,
  connectType: number = locks.USE_LOCAL_KEY_TYPE.QEV,
): Promise<KnownPhoneCert[]> {
  const { data } = await OrselAPI.GET_CERT_INFO(await withCheckValue({ ...number, connectType }));
  return data ?? [];
}
