import { nativeModule } from '../nativeModule';

/**
 * The key service. `session` is the id that opening it gave; keys are named by labels.
 * Plain data goes in and comes out as Base64.
 */
export interface QEVModuleContract {
  qevInit(setting: string): Promise<QEVAnswer>;
  createSession(setting: string): Promise<QEVAnswer>;

  createUserKey(session: string): Promise<QEVAnswer>;
  getUserPubKey(session: string, keyLabel: string): Promise<QEVAnswer>;
  checkUserKeyLabelState(session: string, keyLabel: string): Promise<QEVAnswer>;
  backupUserKey(session: string, first: string, second: string): Promise<QEVAnswer>;
  genRestoreCode(session: string, first: string, second: string): Promise<QEVAnswer>;
  restoreUserKeyWithSMS(session: string, first: string, second: string): Promise<QEVAnswer>;
  restoreUserKeyWithPWD(
    session: string,
    first: string,
    second: string,
    third: string,
  ): Promise<QEVAnswer>;

  signDataWithUserKey(
    session: string,
    data: string,
    keyLabel: string,
    isBase64: boolean,
    charset: 'UTF-8' | 'GBK',
  ): Promise<QEVAnswer>;
  decryptDataWithUserKey(session: string, cipher: string, keyLabel: string): Promise<QEVAnswer>;

  /** A key for one device; gives its label. */
  createAuthKey(session: string, keyLabel: string): Promise<QEVAnswer>;
  getAuthKeyPublicKey(session: string, authKeyLabel: string): Promise<QEVAnswer>;
  /** A token with which the key that `request` (JSON) names may use the device's key. */
  issueAuthKeyLicense(session: string, request: string, keyLabel: string): Promise<QEVAnswer>;
  decryptDataWithAuthKey(session: string, licToken: string, cipher: string): Promise<QEVAnswer>;

  encryptDataWithPublicKey(session: string, publicKey: string, data: string): Promise<QEVAnswer>;
  verifySignWithPublicKey(
    session: string,
    publicKey: string,
    data: string,
    sign: string,
  ): Promise<QEVAnswer>;
}

export interface QEVAnswer {
  /** 0 is success. After 71010, as for a session that has ended, the app asks once more in a new one. */
  code: number;
  data: string;
  errorMsg: string;
}

export const QEVModule = nativeModule<QEVModuleContract>('QEVModule');
