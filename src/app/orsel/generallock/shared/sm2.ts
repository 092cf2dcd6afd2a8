import { ecdh, weierstrass } from '@noble/curves/abstract/weierstrass.js';
import { bytesToHex, concatBytes, hexToBytes } from '@noble/hashes/utils.js';
import { arrayBufferToBase64, base64ToArrayBuffer } from '@orsel/foundation/utils/base64';
import { encodeSM2Cipher } from '@orsel/foundation/utils/encodeSM2Cipher';
import { AsnConvert } from '@peculiar/asn1-schema';
import { Certificate } from '@peculiar/asn1-x509';
import { sm3 } from 'sm-crypto';

// `sm2` of sm-crypto takes seconds on a cheap phone, and nothing else happens there meanwhile.

/** The curve of GM/T 0003.5. */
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

/** The coordinates of the point multiplied by the secret. */
function times(secret: Uint8Array, point: Uint8Array): [x: Uint8Array, y: Uint8Array] {
  const product = getSharedSecret(secret, point, false);
  return [product.subarray(1, 33), product.subarray(33)];
}

/** For the holder of the certificate (Base64 of its DER form). Gives Base64 too. */
export function encryptForCertificate(certificate: string, bytes: ArrayLike<number>): string {
  const der = Uint8Array.from(base64ToArrayBuffer(certificate));
  const { subjectPublicKeyInfo } = AsnConvert.parse(der, Certificate).tbsCertificate;
  const secret = utils.randomSecretKey();
  // `getPublicKey` would first make itself a table, which takes longer than all the rest.
  const own = times(secret, Point.BASE.toBytes(false));
  const [x, y] = times(secret, new Uint8Array(subjectPublicKeyInfo.subjectPublicKey));
  const message = Uint8Array.from(bytes);
  // One for each 32 bytes; no message needs more than 255.
  const masks = Array.from({ length: Math.ceil(message.length / 32) }, (_, before) =>
    digest(x, y, Uint8Array.of(0, 0, 0, before + 1)),
  );
  const mask = concatBytes(...masks);
  const hidden = message.map((byte, at) => byte ^ (mask[at] ?? 0));
  const cipher = encodeSM2Cipher(
    bytesToHex(own[0]),
    bytesToHex(own[1]),
    bytesToHex(digest(x, message, y)),
    bytesToHex(hidden),
  );
  return arrayBufferToBase64(cipher);
}
