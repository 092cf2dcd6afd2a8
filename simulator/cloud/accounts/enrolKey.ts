import type { PhoneCert } from '@orsel/cloud/api/responses/account';
import { issueCertificate } from '../../keys/certificate';
import type { UserKey } from '../../keys/KeyService';
import type { Account, Certificate } from './Account';

interface Enrolment {
  readonly os: 'android' | 'ios';
  readonly deviceId: string;
  /** Of the phone's own key. */
  readonly publicKey: string;
  readonly connectType: number;
  readonly cipherTextKey: string;
}

/** Makes the user's key known to the cloud, and gives the phone a certificate for it. */
export function enrolKey(account: Account, key: UserKey, enrolment: Enrolment): PhoneCert {
  const { os, deviceId, publicKey, connectType, cipherTextKey } = enrolment;
  const certificate = issueCertificate(os, publicKey);
  account.userKey = key;
  addCertificate(account, {
    ...certificate,
    ...{ keyLabel: key.label, deviceId, publicKey, connectType, cipherTextKey },
  });
  return certificate;
}

/** The account tells its phones' certificates apart by ids of its own. */
export function addCertificate(account: Account, certificate: Omit<Certificate, 'keyId'>) {
  const keyId = `${account.userId}${account.certificates.length + 1}`;
  account.certificates = [{ ...certificate, keyId }, ...account.certificates];
}
