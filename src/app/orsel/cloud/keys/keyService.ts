import { locks } from '@orsel/foundation/constants/locks';
import { configs } from '@orsel/foundation/environment';
import { Config } from '@orsel/foundation/session/Config';
import { currentSignInId, onNextSignOut } from '@orsel/foundation/session/signOutCallbacks';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import { OrselAPI } from '../api/OrselAPI';
import type { KnownPhoneCert } from '../api/responses/account';
import { withCheckValue } from './checkValue';

/**
 * Identifies an account. Create it with the fields in this order, because the checksum of `withCheckValue`
 * depends on the order.
 */
export type PhoneNumber = {
  readonly phoneNumber: string;
  /** Digits only. */
  readonly countryCode: string;
};

/** The account's name in the key service. */
export const toKeyServiceAccount = ({ phoneNumber, countryCode }: PhoneNumber) =>
  countryCode + phoneNumber;

export function currentPhoneNumber(): PhoneNumber {
  const config = Config.getInstance();
  return { phoneNumber: config.getAccount(), countryCode: config.getCountryCode() ?? '' };
}

/** Sessions that are being opened, by account name. */
const pendingOpenings = new Map<string, Promise<string>>();

/**
 * Opens the key service for the account, which makes its keys usable, and returns the session ID. Concurrent
 * calls share one attempt.
 */
export function initQEV(number: PhoneNumber): Promise<string> {
  const accountName = toKeyServiceAccount(number);
  const pendingOpening =
    pendingOpenings.get(accountName) ??
    openSession(number).finally(() => pendingOpenings.delete(accountName));
  pendingOpenings.set(accountName, pendingOpening);
  return pendingOpening;
}

async function openSession(number: PhoneNumber): Promise<string> {
  const signInId = currentSignInId();
  onNextSignOut(clearSession);
  const { data: ticket } = await OrselAPI.QEV_GET_TICKET(await withCheckValue(number));
  const { qevPath, qev_token_svc_url, qev_url, qev_key_url } = configs;
  // The Bluetooth service also manages the keys on this phone.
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

/** True if this phone can use the user's key. Otherwise the key must be restored first. */
export async function isKeyUsable(keyLabel: string, userId: number): Promise<boolean> {
  const state = await PeripheralBleService.getInstance().checkUserKeyLabelState(keyLabel, userId);
  return state === '0';
}

/** Fetches the account's certificates for phone keys. `connectType`: one of `CONSTANT.USE_LOCAL_KEY_TYPE`. */
export async function fetchPhoneCerts(
  number: PhoneNumber,
  connectType: number = locks.USE_LOCAL_KEY_TYPE.QEV,
): Promise<KnownPhoneCert[]> {
  const { data } = await OrselAPI.GET_CERT_INFO(await withCheckValue({ ...number, connectType }));
  return data ?? [];
}
