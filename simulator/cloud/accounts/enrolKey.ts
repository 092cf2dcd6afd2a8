import type { PhoneCert } from '@orsel/cloud/api/responses/account';
import { issueCertificate } from '../../keys/certificate';
import type { UserKey } from '../../keys/KeyService';
import type { Account, Certificate } from './Account';

interface Enrolment {
  readonly os: 'android' | 'ios';
  readonly deviceId: string;
  /** Public key of the phone, not of the user. */
  readonly publicKey: string;
  readonly connectType: number;
  /** Backup of the user's key, from which another phone can restore the key. */
  readonly cipherTextKey: string;
}

/** Assigns `key` to the account, and issues a certificate for the phone. */
export function enrolKey(account: Account, key: UserKey, enrolment: Enrolment): PhoneCert {
  const { os, deviceId, publicKey, connectType, cipherTextKey } = enrolment;
  const certificate = issueCertificate(os, publicKey);
  account.userKey = key;
  addCertificate(account, {
    ...certificate,
    keyLabel: key.label,
    deviceId,
    publicKey,
    connectType,
    cipherTextKey,
  });
  return certificate;
}

export function addCertificate(account: Account, certificate: Omit<Certificate, 'keyId'>) {
  const keyId = `${account.userId}${account.certificates.length + 1}`;
  account.certificates = [{ ...certificate, keyId }, ...account.certificates];
}
