import { nativeModule } from '../nativeModule';

/**
 * The key service. `session` is the id that opening it gave; keys are named by labels.
 * Plain data goes in and comes out as Base64.
 */
export interface QEVModuleContract {
  qevInit(setting: string): Promise<QEVResponse>;
  createSession(setting: string): Promise<QEVResponse>;

  createUserKey(session: string): Promise<QEVResponse>;
  getUserPubKey(session: string, keyLabel: string): Promise<QEVResponse>;
  checkUserKeyLabelState(session: string, keyLabel: string): Promise<QEVResponse>;
  backupUserKey(session: string, first: string, second: string): Promise<QEVResponse>;
  genRestoreCode(session: string, first: string, second: string): Promise<QEVResponse>;
  restoreUserKeyWithSMS(session: string, first: string, second: string): Promise<QEVResponse>;
  restoreUserKeyWithPWD(
    session: string,
    first: string,
    second: string,
    third: string,
  ): Promise<QEVResponse>;

  signDataWithUserKey(
    session: string,
    data: string,
    keyLabel: string,
    isBase64: boolean,
    charset: 'UTF-8' | 'GBK',
  ): Promise<QEVResponse>;
  decryptDataWithUserKey(session: string, cipher: string, keyLabel: string): Promise<QEVResponse>;

  /** A key for one device; gives its label. */
  createAuthKey(session: string, keyLabel: string): Promise<QEVResponse>;
  getAuthKeyPublicKey(session: string, authKeyLabel: string): Promise<QEVResponse>;
  /** A token with which the key that `request` (JSON) names may use the device's key. */
  issueAuthKeyLicense(session: string, request: string, keyLabel: string): Promise<QEVResponse>;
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
  /** 0 is success. After 71010, as for a session that has ended, the app asks once more in a new one. */
  code: number;
  data: string;
  errorMsg: string;
}

export const QEVModule = nativeModule<QEVModuleContract>('QEVModule');
