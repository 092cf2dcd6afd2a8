import { verify } from '../keys/cipher';
import { gbkBytes } from '../keys/gbk';
import { Refusal } from '../Refusal';
import type { CloudRequest } from './CloudRequest';

/** Refuses unless the user's key has signed these texts, written one after the other. */
export function checkUserSign(
  { account }: CloudRequest<unknown>,
  sign: string,
  texts: readonly (string | number)[],
  charset: 'UTF-8' | 'GBK' = 'UTF-8',
) {
  const text = texts.join('');
  const signed = charset === 'GBK' ? gbkBytes(text) : Buffer.from(text);
  if (!verify(signed, sign, account.userKey?.publicKey ?? '')) {
    throw new Refusal('ERR_HTTP_SERVER_DEVICE_USER_PERMISSION_DENIED', 'The signature is wrong');
  }
}
