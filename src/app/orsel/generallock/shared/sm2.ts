import { ecdh, weierstrass } from '@noble/curves/abstract/weierstrass.js';
import { bytesToHex, concatBytes, hexToBytes } from '@noble/hashes/utils.js';
import { arrayBufferToBase64, base64ToArrayBuffer } from '@orsel/foundation/utils/base64';
import { encodeSM2Cipher } from '@orsel/foundation/utils/encodeSM2Cipher';
import { AsnConvert } from '@peculiar/asn1-schema';
import { Certificate } from '@peculiar/asn1-x509';
import { sm3 } from 'sm-crypto';

// Encryption with SM2, a Chinese standard for elliptic curves. `sm2` of sm-crypto does the same, but blocks a
// slow phone for seconds.

/** Curve parameters from GM/T 0003.5. */
const { getSharedSecret, Point, utils } = ecdh(
  weierstrass({
    p: BigInt('0xfffffffeffffffffffffffffffffffffffffffff00000000ffffffffffffffff'),
    n: BigInt('0xfffffffeffffffffffffffffffffffff7203df6b21c6052b53bbf40939d54123'),
    h: BigInt(1),
    a: BigInt('0xfffffffeffffffffffffffffffffffffffffffff00000000fffffffffffffffc'),
    b: BigInt('0x28e9fa9e9d9f5e344d5a9e4bcf6509a7f39789f515ab8f92ddbcbd414d940e93'),
    Gx: BigInt('0x32c4ae2c1f1981195f9904466a39c9948fe30bbff2660be1715a4589334c74c7'),
    Gy: BigInt('0xbc3736a2f4f6779c59bdcee36b692153d0a9877cc62a474002df32e52139f0a0'),
  }),
);

const digest = (...parts: Uint8Array[]) => hexToBytes(sm3(concatBytes(...parts)));

/** Returns the coordinates of `point` multiplied by `secret`. */
function multiply(secret: Uint8Array, point: Uint8Array): [x: Uint8Array, y: Uint8Array] {
  const product = getSharedSecret(secret, point, false);
  // The first byte is the format.
  return [product.subarray(1, 33), product.subarray(33)];
}

/** Encrypts bytes for the holder of a certificate (DER as Base64). Returns Base64. */
export function encryptForCertificate(certificate: string, bytes: ArrayLike<number>): string {
  const der = Uint8Array.from(base64ToArrayBuffer(certificate));
  const { subjectPublicKeyInfo } = AsnConvert.parse(der, Certificate).tbsCertificate;
  const secret = utils.randomSecretKey();
  // Faster than `getPublicKey`, which computes a large table first.
  const ephemeralPoint = multiply(secret, Point.BASE.toBytes(false));
  const [x, y] = multiply(secret, new Uint8Array(subjectPublicKeyInfo.subjectPublicKey));
  const message = Uint8Array.from(bytes);
  // One mask per 32 bytes. Messages are short, so the counter fits into one byte.
  const masks = Array.from({ length: Math.ceil(message.length / 32) }, (_, index) =>
    digest(x, y, Uint8Array.of(0, 0, 0, index + 1)),
  );
  const mask = concatBytes(...masks);
  const encrypted = message.map((byte, position) => byte ^ (mask[position] ?? 0));
  const cipher = encodeSM2Cipher(
    bytesToHex(ephemeralPoint[0]),
    bytesToHex(ephemeralPoint[1]),
    bytesToHex(digest(x, message, y)),
    bytesToHex(encrypted),
  );
  return arrayBufferToBase64(cipher);
}
