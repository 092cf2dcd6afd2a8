import type { QEVModuleContract, QEVResponse } from '@platform/native/QEVModule';
import { authKeys } from '../../keys/AuthKeys';
import { decrypt, encrypt, sign } from '../../keys/cipher';
import { encodeGbk } from '../../keys/gbk';
import { keyService } from '../../keys/KeyService';
import { ServiceError } from '../../ServiceError';
import { nativeModule } from '../PhoneModule';

/** This module returns errors as part of the answer instead of rejecting. */
function toAnswer(work: () => string): QEVResponse {
  try {
    return { code: 0, data: work(), errorMsg: '' };
  } catch (error) {
    if (!(error instanceof ServiceError)) {
      throw error;
    }
    return { code: error.code, data: '', errorMsg: error.message };
  }
}

export const keyServiceSdk = nativeModule<QEVModuleContract>('QEVModule', (world) => {
  const service = keyService(world);
  // An "auth key" encrypts the secret of a device. A licence allows a user to decrypt it.
  const deviceKeys = authKeys(world);

  function requireKeyOfSession(session: string, label: string) {
    const key = service.requireUserKey(label);
    if (service.ownerOf(session) !== key.owner) {
      throw new ServiceError('DA_ERROR_CLOUD_REQ_FAILED', 'The key belongs to another user');
    }
    return key;
  }

  return {
    signDataWithUserKey: (session, data, label, isBase64, charset) =>
      toAnswer(() => {
        const text = charset === 'GBK' ? encodeGbk(data) : Buffer.from(data, 'utf8');
        return sign(
          isBase64 ? Buffer.from(data, 'base64') : text,
          requireKeyOfSession(session, label),
        );
      }),
    decryptDataWithUserKey: (session, ciphertext, label) =>
      toAnswer(() => decrypt(ciphertext, requireKeyOfSession(session, label)).toString('base64')),
    createAuthKey: (session, userKeyLabel) =>
      toAnswer(() => {
        requireKeyOfSession(session, userKeyLabel);
        return deviceKeys.create();
      }),
    getAuthKeyPublicKey: (session, authKeyLabel) =>
      toAnswer(() => {
        // Throws if the session is invalid.
        service.ownerOf(session);
        return deviceKeys.find(authKeyLabel).publicKey;
      }),
    issueAuthKeyLicense: (session, request, userKeyLabel) =>
      toAnswer(() => {
        requireKeyOfSession(session, userKeyLabel);
        return deviceKeys.issueLicence(request);
      }),
    decryptDataWithAuthKey: (session, licence, ciphertext) =>
      toAnswer(() => {
        const owner = service.ownerOf(session);
        const key = deviceKeys.findLicensedKey(
          licence,
          (userKeyLabel) => service.requireUserKey(userKeyLabel).owner === owner,
        );
        return decrypt(ciphertext, key).toString('base64');
      }),
    encryptDataWithPublicKey: (session, publicKey, data) =>
      toAnswer(() => {
        // Throws if the session is invalid.
        service.ownerOf(session);
        return encrypt(Buffer.from(data, 'base64'), publicKey);
      }),
  };
});
