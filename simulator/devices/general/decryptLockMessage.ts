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
import { certificateKey } from '../../keys/deviceCertificate';
import { lockKey } from '../../keys/lockKeys';
import { ServiceError } from '../../ServiceError';
import type { Lock } from '../lock/Lock';

/** The four parts of an SM2 cipher text, as GM/T 0009 writes them. */
class Cipher {
  x = new ArrayBuffer(0);
  y = new ArrayBuffer(0);
  hash = new ArrayBuffer(0);
  text = new ArrayBuffer(0);
}
AsnType({ type: AsnTypeTypes.Sequence })(Cipher);
const number = { type: AsnPropTypes.Integer, converter: AsnIntegerArrayBufferConverter };
const octets = { type: AsnPropTypes.OctetString, converter: AsnOctetStringConverter };
AsnProp(number)(Cipher.prototype, 'x');
AsnProp(number)(Cipher.prototype, 'y');
AsnProp(octets)(Cipher.prototype, 'hash');
AsnProp(octets)(Cipher.prototype, 'text');

const hex = (part: ArrayBuffer) => Buffer.from(part).toString('hex');
const coordinate = (part: ArrayBuffer) => hex(part).padStart(64, '0').slice(-64);

function decryptDer(der: Buffer, privateKey: string): Buffer {
  const { x, y, hash, text } = AsnConvert.parse(der, Cipher);
  const parts = coordinate(x) + coordinate(y) + hex(hash) + hex(text);
  return Buffer.from(sm2.doDecrypt(parts, privateKey, 1, { output: 'array' }));
}

/**
 * What an app has written for the lock alone; `dual` in the newer cipher. The first byte is the
 * version.
 */
export function decryptLockMessage(lock: Lock, cipher: string, dual: boolean): Buffer {
  const { world, serial } = lock;
  let message: Buffer;
  try {
    message = dual
      ? decryptDer(Buffer.from(cipher, 'base64'), certificateKey(world, serial).privateKey)
      : decrypt(cipher, lockKey(world, serial));
  } catch (cause) {
    throw new ServiceError('ERROR_SYSTEM_ERROR', `The lock can't read the message (${cause})`);
  }
  if (message[0] !== 1) {
    throw new ServiceError('ERROR_SYSTEM_ERROR', 'The message has no version');
  }
  return message.subarray(1);
}
