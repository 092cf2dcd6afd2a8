import { randomBytes } from 'node:crypto';
import type { PhoneCert } from '@orsel/cloud/api/responses/account';

/** Certificate ids begin with the kind of key: a phone's, by its system. */
const idPrefixes = { android: '030F', ios: '060F' };

export function issueCertificate(os: keyof typeof idPrefixes, publicKey: string): PhoneCert {
  const uid = idPrefixes[os] + randomBytes(6).toString('hex').toUpperCase();
  const did = randomBytes(16).toString('hex');
  return { uid, did, cert: certificateText(uid, did, publicKey) };
}

/** What a phone holds against the ids that come with a certificate. */
export function hasMatchingIds({ cert, uid, did }: PhoneCert): boolean {
  return Buffer.from(cert, 'base64').toString('utf8').startsWith(`${uid} ${did} `);
}

const certificateText = (uid: string, did: string, publicKey: string) =>
  Buffer.from(`${uid} ${did} ${publicKey}`).toString('base64');
