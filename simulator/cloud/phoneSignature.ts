import { TextDecoder } from 'node:util';
import { verify } from '../keys/cipher';
import { ServiceError } from '../ServiceError';
import type { CloudRequest } from './CloudRequest';

/** Refuses unless the account's phone with this certificate has signed these bytes. */
export function verifyPhoneSignature(
  { account }: CloudRequest<unknown>,
  certificateId: string,
  signed: Uint8Array,
  sign: string,
) {
  const certificate = account.certificates.find(({ uid }) => uid === certificateId);
  // The keys of the key service are the user's; the others are the phone's own.
  const key = certificate?.connectType === 1 ? account.userKey?.publicKey : certificate?.publicKey;
  if (!key || !verify(signed, sign, key)) {
    throw new ServiceError('ERROR_SYSTEM_ERROR', 'The phone has not signed this');
  }
}

/**
 * What a phone wrote for a lock: JSON in GBK bytes. The lock reads the fields by their order, so
 * another one is refused.
 */
export function parseLockMessage<Name extends string>(
  bytes: Uint8Array,
  ...names: readonly Name[]
): Readonly<Record<Name, unknown>> {
  const record: Record<Name, unknown> = JSON.parse(new TextDecoder('gbk').decode(bytes));
  if (Object.keys(record).join() !== names.join()) {
    throw new ServiceError(
      'ERROR_SYSTEM_ERROR',
      `The lock wants ${names}, not ${Object.keys(record)}`,
    );
  }
  return record;
}
