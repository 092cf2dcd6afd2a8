import {
  AsnConvert,
  AsnIntegerArrayBufferConverter,
  AsnOctetStringConverter,
  AsnProp,
  AsnPropTypes,
  AsnType,
  AsnTypeTypes,
} from '@peculiar/asn1-schema';
import { sm2 } from 'sm-crypto';
import { decrypt } from '../../keys/cipher';
import { lockKey } from '../../keys/lockKeys';
import { certificateKey } from '../../keys/x509Certificate';
import { ServiceError } from '../../ServiceError';
import type { Lock } from '../lock/Lock';

/** An SM2 ciphertext in the ASN.1 format of GM/T 0009. */
class Sm2Ciphertext {
  x = new ArrayBuffer(0);
  y = new ArrayBuffer(0);
  hash = new ArrayBuffer(0);
  text = new ArrayBuffer(0);
}
AsnType({ type: AsnTypeTypes.Sequence })(Sm2Ciphertext);
const integerField = { type: AsnPropTypes.Integer, converter: AsnIntegerArrayBufferConverter };
const bytesField = { type: AsnPropTypes.OctetString, converter: AsnOctetStringConverter };
AsnProp(integerField)(Sm2Ciphertext.prototype, 'x');
AsnProp(integerField)(Sm2Ciphertext.prototype, 'y');
AsnProp(bytesField)(Sm2Ciphertext.prototype, 'hash');
AsnProp(bytesField)(Sm2Ciphertext.prototype, 'text');

const hex = (part: ArrayBuffer) => Buffer.from(part).toString('hex');
/** ASN.1 removes leading zeros from a number, or adds one as a sign. A coordinate always has 32 bytes. */
const coordinateHex = (part: ArrayBuffer) => hex(part).padStart(64, '0').slice(-64);

function decryptDer(der: Buffer, privateKey: string): Buffer {
  const { x, y, hash, text } = AsnConvert.parse(der, Sm2Ciphertext);
  const parts = coordinateHex(x) + coordinateHex(y) + hex(hash) + hex(text);
  // 1: the hash comes before the text.
  return Buffer.from(sm2.doDecrypt(parts, privateKey, 1, { output: 'array' }));
}

/**
 * Decrypts a message from the app to the lock, and removes the version in the first byte. `usesSm2`: the app
 * has encrypted the message itself, with the key in the lock's X.509 certificate.
 */
export function decryptLockMessage(lock: Lock, cipher: string, usesSm2: boolean): Buffer {
  const { world, serial } = lock;
  let message: Buffer;
  try {
    message = usesSm2
      ? decryptDer(Buffer.from(cipher, 'base64'), certificateKey(world, serial).privateKey)
      : decrypt(cipher, lockKey(world, serial));
  } catch (cause) {
    throw new ServiceError('ERROR_SYSTEM_ERROR', `The lock can't decrypt the message (${cause})`);
  }
  if (message[0] !== 1) {
    throw new ServiceError('ERROR_SYSTEM_ERROR', 'The message has no version');
  }
  return message.subarray(1);
}
