import { TextDecoder } from 'node:util';
import { verify } from '../keys/cipher';
import { ServiceError } from '../ServiceError';
import type { CloudRequest } from './CloudRequest';

export function verifyPhoneSignature(
  { account }: CloudRequest<unknown>,
  certificateId: string,
  data: Uint8Array,
  signature: string,
) {
  const certificate = account.certificates.find(({ uid }) => uid === certificateId);
  // `connectType` 1: the phone uses the user's key from the key service, instead of its own.
  const key = certificate?.connectType === 1 ? account.userKey?.publicKey : certificate?.publicKey;
  if (!key || !verify(data, signature, key)) {
    throw new ServiceError('ERROR_SYSTEM_ERROR', "The phone hasn't signed this");
  }
}

/**
 * Parses a phone's message to a lock, which is JSON in GBK encoding. Locks read the fields by position, so
 * any other order is an error.
 */
export function parseLockMessage<Name extends string>(
  bytes: Uint8Array,
  ...names: readonly Name[]
): Readonly<Record<Name, unknown>> {
  const record: Record<Name, unknown> = JSON.parse(new TextDecoder('gbk').decode(bytes));
  if (Object.keys(record).join() !== names.join()) {
    throw new ServiceError(
      'ERROR_SYSTEM_ERROR',
      `The lock expects ${names}, not ${Object.keys(record)}`,
    );
  }
  return record;
}
