import { nativeModule } from '../nativeModule';

/**
 * The key service. `session` is the ID returned by `createSession`, or by `initQEV` of `PeripheralBleModule`.
 * Keys are identified by labels. Data to encrypt and decrypted data are in Base64.
 */
export interface QEVModuleContract {
  // The app never calls the next four methods. It creates the session and the user's key through
  // `PeripheralBleModule`.

  qevInit(setting: string): Promise<QEVResponse>;
  createSession(setting: string): Promise<QEVResponse>;
  createUserKey(session: string): Promise<QEVResponse>;
  getUserPubKey(session: string, keyLabel: string): Promise<QEVResponse>;

  checkUserKeyLabelState(session: string, keyLabel: string): Promise<QEVResponse>;

  // The app doesn't call the next four methods either, so their parameters have no specific names.

  backupUserKey(session: string, first: string, second: string): Promise<QEVResponse>;
  genRestoreCode(session: string, first: string, second: string): Promise<QEVResponse>;
  restoreUserKeyWithSMS(session: string, first: string, second: string): Promise<QEVResponse>;
  restoreUserKeyWithPWD(
    session: string,
    first: string,
    second: string,
    third: string,
  ): Promise<QEVResponse>;

  /** `data` is Base64 if `isBase64` is true. Otherwise it is text, and its bytes in `charset` are signed. */
  signDataWithUserKey(
    session: string,
    data: string,
    keyLabel: string,
    isBase64: boolean,
    charset: 'UTF-8' | 'GBK',
  ): Promise<QEVResponse>;
  decryptDataWithUserKey(session: string, cipher: string, keyLabel: string): Promise<QEVResponse>;

  /** Creates an auth key, which encrypts the secret of one device. Returns the label of the new key. */
  createAuthKey(session: string, userKeyLabel: string): Promise<QEVResponse>;
  getAuthKeyPublicKey(session: string, authKeyLabel: string): Promise<QEVResponse>;
  /**
   * Returns a token that lets a user decrypt data with an auth key. `request` (JSON) contains the labels of
   * the auth key and of this user's key. `userKeyLabel` is the label of the signed-in user's own key.
   */
  issueAuthKeyLicense(session: string, request: string, userKeyLabel: string): Promise<QEVResponse>;
  decryptDataWithAuthKey(session: string, licToken: string, cipher: string): Promise<QEVResponse>;

  encryptDataWithPublicKey(session: string, publicKey: string, data: string): Promise<QEVResponse>;
  verifySignWithPublicKey(
    session: string,
    publicKey: string,
    data: string,
    sign: string,
  ): Promise<QEVResponse>;
}

export interface QEVResponse {
  /**
   * 0: success. After 71010, the app creates a new session and retries once, because the session may have
   * expired.
   */
  code: number;
  data: string;
  errorMsg: string;
}

export const QEVModule = nativeModule<QEVModuleContract>('QEVModule');
