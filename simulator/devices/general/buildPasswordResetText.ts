import { createCipheriv } from 'node:crypto';
import type { Account } from '../../cloud/accounts/Account';
import type { GeneralLock } from './GeneralLock';

/**
 * The last field of the QR code that a lock shows to reset its management password. The app shows `code`, and
 * the user types it on the lock within `minutes`.
 */
export function buildPasswordResetText(
  generalLock: GeneralLock,
  account: Account,
  code: string,
  minutes: number,
) {
  const { secret } = generalLock.people.findOrAddPhone(account);
  const cipher = createCipheriv('aes-128-ecb', secret.subarray(0, 16), null);
  const text = `code$${code}$${minutes}`;
  const data = cipher.update(text, 'utf8', 'hex') + cipher.final('hex');
  return JSON.stringify({ dId: generalLock.deviceId, mobile: account.fullPhoneNumber, data });
}
