import { randomBytes } from 'node:crypto';
import type { PhoneCert } from '@orsel/cloud/api/responses/account';

/** Certificate IDs start with the key type, which differs between Android phones and iPhones. */
const idPrefixes = { android: '030F', ios: '060F' };

export function issueCertificate(os: keyof typeof idPrefixes, publicKey: string): PhoneCert {
  const uid = idPrefixes[os] + randomBytes(6).toString('hex').toUpperCase();
  const did = randomBytes(16).toString('hex');
  return { uid, did, cert: encodeCertificate(uid, did, publicKey) };
}

export function hasMatchingIds({ cert, uid, did }: PhoneCert): boolean {
  return Buffer.from(cert, 'base64').toString('utf8').startsWith(`${uid} ${did} `);
}

const encodeCertificate = (uid: string, did: string, publicKey: string) =>
  Buffer.from(`${uid} ${did} ${publicKey}`).toString('base64');
