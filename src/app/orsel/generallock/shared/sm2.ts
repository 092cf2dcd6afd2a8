import { bytesToHex } from '@noble/hashes/utils.js';
import { arrayBufferToBase64, base64ToArrayBuffer } from '@orsel/foundation/utils/base64';
import { encodeSM2Cipher } from '@orsel/foundation/utils/encodeSM2Cipher';
import { AsnConvert } from '@peculiar/asn1-schema';
import { Certificate } from '@peculiar/asn1-x509';
import { sm2 } from 'sm-crypto';

const COORDINATE = 64;

/** For the holder of the certificate (Base64 of its DER form). Gives Base64 too. */
export function encryptForCertificate(certificate: string, bytes: ArrayLike<number>): string {
  const der = Uint8Array.from(base64ToArrayBuffer(certificate));
  const { subjectPublicKeyInfo } = AsnConvert.parse(der, Certificate).tbsCertificate;
  const publicKey = bytesToHex(new Uint8Array(subjectPublicKeyInfo.subjectPublicKey));
  // The point's two coordinates, the digest and the enciphered bytes, one after the other.
  const parts = sm2.doEncrypt(bytes, publicKey);
  const part = (index: number) => parts.slice(index * COORDINATE, (index + 1) * COORDINATE);
  const cipher = encodeSM2Cipher(part(0), part(1), part(2), parts.slice(3 * COORDINATE));
  return arrayBufferToBase64(cipher);
}
