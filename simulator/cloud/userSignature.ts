import { verify } from '../keys/cipher';
import { encodeGbk } from '../keys/gbk';
import { ServiceError } from '../ServiceError';
import type { CloudRequest } from './CloudRequest';

/** Throws unless the user has signed the concatenated values. */
export function verifyUserSignature(
  { account }: CloudRequest<unknown>,
  signature: string,
  values: readonly (string | number)[],
  encoding: 'UTF-8' | 'GBK' | 'Base64' = 'UTF-8',
) {
  const text = values.join('');
  const data =
    encoding === 'GBK'
      ? encodeGbk(text)
      : Buffer.from(text, encoding === 'Base64' ? 'base64' : 'utf8');
  if (!verify(data, signature, account.userKey?.publicKey ?? '')) {
    throw new ServiceError(
      'ERR_HTTP_SERVER_DEVICE_USER_PERMISSION_DENIED',
      'The signature is wrong',
    );
  }
}
