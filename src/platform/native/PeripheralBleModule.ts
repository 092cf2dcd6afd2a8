import { nativeModule } from '../nativeModule';

/**
 * The phone as a lock sees it: it advertises itself over Bluetooth, carries the messages of the
 * lock that connects, and holds the phone's keys. What it advertises, its services and characteristics,
 * how messages are framed and enciphered: all that stands in the document of the lock's maker.
 */
export interface PeripheralBleModuleContract {
  /** Starts the Bluetooth stack. iOS. */
  iosSetupBle(): Promise<void>;
  /** Asks the person to switch Bluetooth on; true when it is on afterwards. Android. */
  openAndroidBle(): Promise<boolean>;
  /** 0 advertising, 1 no Bluetooth, 2 switched off, 3 not allowed, 4 no secure key hardware. */
  startAdvertising(mode: number, lockId: string, keyType: number): Promise<number>;
  /** Ends the connection too. */
  stopAdvertising(): Promise<number>;
  checkLockConnected(): Promise<boolean>;
  /** The lock's answer comes as an event. */
  sendMessage(command: number, payload: number[]): Promise<number>;

  checkSecurityHardware(): Promise<boolean>;
  /** Binds the key store to the user. `restoredKey` is what restoreUserKey gave, if anything. */
  initData(
    userId: number,
    deviceId: string,
    restoredKey: string | null,
    account: string,
  ): Promise<void>;
  /** The session id of the key service. */
  initQEV(
    path: string,
    tokenServiceUrl: string,
    keyServiceUrl: string,
    keyUrl: string,
    ticket: string,
  ): Promise<string>;
  /** Makes the user's key. `account` begins with the country code, as in all that follow. */
  initKeyStore(account: string): Promise<UserKey>;
  /** Takes over the key that the cloud holds under an agent password. */
  initAgentKeyStore(
    ticket: string,
    agentPassword: string,
    keyLabel: string,
    account: string,
  ): Promise<UserKey>;
  /** "0" when the user's key on this phone can be used; else it has to be restored. */
  checkUserKeyLabelState(keyLabel: string, userId: number): Promise<string>;
  /** Has the key service send the user a code by SMS. */
  genRestoreCode(account: string): Promise<void>;
  restoreUserKey(code: string, cipherTextKey: string): Promise<string>;
  /** 0 when the phone's keys are all there. */
  checkDeviceKeyStatus(userId: number): Promise<number>;
  deleteDeviceKey(userId: number): Promise<void>;

  /** What the cloud signs into the phone's certificate. */
  getCertSignData(): Promise<string>;
  saveCert(certificate: string, uid: string, did: string): Promise<void>;
  /** 16 hex digits; null or empty when the phone has no key of this type. */
  getCertId(keyType: number, flag: boolean): Promise<string | null>;
  /** The answer, in hex, to a lock that asks for the phone's certificate. */
  getAuthPhoneKeyData(requestHex: string): Promise<string>;

  /** The check value of a request (`chkval`). */
  encryptDataWithHMacsha256(text: string): Promise<string>;
  /** Base64 of the text's GBK bytes. */
  base64GBKEncode(text: string): Promise<string>;
  /** A text is signed by its GBK bytes. Gives the signature in Base64. */
  signDataBase64String(data: string, isBase64: boolean, keyType: number): Promise<string>;
  decryptData(data: string): Promise<string>;
  /** The cipher bytes of a lock password. */
  AESEncryptPwd(password: string): Promise<number[]>;
  /** Resolves when the signature is the server's, else rejects. */
  verifyServerSign(sign: string, data: string): Promise<void>;
  /** Checks a lock's certificate and gives the public key in it. */
  verifyLockCert(certificate: LockCertificate): Promise<string>;
  encryptWithLockPubKey(publicKey: string, base64: string): Promise<string>;
}

export interface UserKey {
  pubKey: string;
  userKeyLabel: string;
  /** The enciphered copy that the cloud keeps. */
  cipherTextKey: string;
  sm2PubKey: string;
}

export interface LockCertificate {
  devCaCert: string;
  vkmCaCert: string;
  vkmSign: string;
  serverSign: string;
  pubKey: string;
}

export interface PeripheralBleModuleEvents {
  /** One message of the connected lock; `data` is its payload. */
  onReceiveF8DeviceMessage: { cmd: number; data?: number[] };
  onBleChangeState: 'on' | 'off';
}

export const PeripheralBleModule = nativeModule<
  PeripheralBleModuleContract,
  PeripheralBleModuleEvents
>('PeripheralBleModule');
