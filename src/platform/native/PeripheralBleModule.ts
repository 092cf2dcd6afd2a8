import { nativeModule } from '../nativeModule';

/**
 * Connects locks over Bluetooth, with the phone as the peripheral, and manages the phone's keys. The
 * documentation of the lock's manufacturer specifies the advertising data, the services and characteristics,
 * and how messages are framed and encrypted.
 *
 * `keyType` tells where the phone's key for a lock is: 0 in the phone's key store, 1 in the key service.
 */
export interface PeripheralBleModuleContract {
  /** iOS only. Starts the Bluetooth stack. */
  iosSetupBle(): Promise<void>;
  /** Android only. Asks the user to turn on Bluetooth. True if it is on afterwards. */
  openAndroidBle(): Promise<boolean>;
  /**
   * Makes the phone visible to locks. `mode` is one of `BLE_ADVERTISING_BOND_MODE_…`.
   * Returns 0: advertising, 1: Bluetooth not supported, 2: off, 3: not allowed, 4: no secure key hardware.
   * Return 4 only once: the app then warns the user and calls again.
   */
  startAdvertising(mode: number, lockId: string, keyType: number): Promise<number>;
  /** Also disconnects the lock. The app ignores the returned number. */
  stopAdvertising(): Promise<number>;
  checkLockConnected(): Promise<boolean>;
  /** The lock's answer arrives as `onReceiveF8DeviceMessage`. The app ignores the returned number. */
  sendMessage(command: number, payload: number[]): Promise<number>;

  checkSecurityHardware(): Promise<boolean>;
  /**
   * Binds the key store to the user. `deviceId` is the phone's ID. `restoredKey` is the result of
   * `restoreUserKey`, if it was called.
   */
  initData(
    userId: number,
    deviceId: string,
    restoredKey: string | null,
    account: string,
  ): Promise<void>;
  /**
   * Opens the key service and returns its session ID. The URLs are in the app's settings. `path` is "/qev" on
   * Android and empty on iOS.
   */
  initQEV(
    path: string,
    tokenServiceUrl: string,
    protectionUrl: string,
    serviceUrl: string,
    ticket: string,
  ): Promise<string>;
  /** Creates the user's key. Here and in all methods below, `account` starts with the country code. */
  initKeyStore(account: string): Promise<UserKey>;
  /** Imports the user's key from the cloud, where it is protected by an agent password. */
  initAgentKeyStore(
    ticket: string,
    agentPassword: string,
    keyLabel: string,
    account: string,
  ): Promise<UserKey>;
  /** Returns "0" if this phone can use the user's key. Otherwise the key must be restored. */
  checkUserKeyLabelState(keyLabel: string, userId: number): Promise<string>;
  /** Makes the key service send a code to the user by SMS. */
  genRestoreCode(account: string): Promise<void>;
  /** Restores the user's key with the code from the SMS. The result is for `initData`. */
  restoreUserKey(code: string, cipherTextKey: string): Promise<string>;
  /** Returns 0 if the phone has all its keys for this user. */
  checkDeviceKeyStatus(userId: number): Promise<number>;
  /** Deletes the phone's keys of this user. */
  deleteDeviceKey(userId: number): Promise<void>;

  /** Returns the value of `sign` for the request that creates the phone's certificate. */
  getCertSignData(): Promise<string>;
  /** Stores the phone's certificate, with the two IDs that the cloud issued with it. */
  saveCert(certificate: string, uid: string, did: string): Promise<void>;
  /**
   * Returns the ID of the phone's certificate: 16 hex digits. Null or empty if the phone has no key of this
   * type. `flag` is true if the ID is for a lock, and false if it is for the cloud.
   */
  getCertId(keyType: number, flag: boolean): Promise<string | null>;
  /** Returns the answer, in hex, to a lock's request for the phone's certificate. */
  getAuthPhoneKeyData(requestHex: string): Promise<string>;

  /** Returns the checksum of a cloud request (`chkval`). */
  encryptDataWithHMacsha256(text: string): Promise<string>;
  /** Returns the GBK bytes of the text in Base64. */
  base64GBKEncode(text: string): Promise<string>;
  /** Returns the signature in Base64. Signs the GBK bytes of `data`, unless `isBase64` is set. */
  signDataBase64String(data: string, isBase64: boolean, keyType: number): Promise<string>;
  /** Decrypts a text from the cloud with the user's key. */
  decryptData(data: string): Promise<string>;
  /** Encrypts a password for a command to the connected lock. */
  AESEncryptPwd(password: string): Promise<number[]>;
  /** Rejects if the server didn't create the signature. */
  verifyServerSign(sign: string, data: string): Promise<void>;
  /** Verifies a lock's certificate and returns its public key. */
  verifyLockCert(certificate: LockCertificate): Promise<string>;
  encryptWithLockPubKey(publicKey: string, base64: string): Promise<string>;
}

export interface UserKey {
  /** The phone's own public key. */
  pubKey: string;
  userKeyLabel: string;
  /** The encrypted copy that the cloud stores. */
  cipherTextKey: string;
  /** The user's public key. */
  sm2PubKey: string;
}

/** The response of the cloud to `GET_LOCK_CERT`, with the certificates that confirm the lock's public key. */
export interface LockCertificate {
  /** The lock's own certificate, despite the name. */
  devCaCert: string;
  vkmCaCert: string;
  vkmSign: string;
  serverSign: string;
  pubKey: string;
}

export interface PeripheralBleModuleEvents {
  /** A message from the connected lock. `data` is its payload. */
  onReceiveF8DeviceMessage: { cmd: number; data?: number[] };
  onBleChangeState: 'on' | 'off';
}

/** For locks. Sanitizers use `BleModule`. */
export const PeripheralBleModule = nativeModule<
  PeripheralBleModuleContract,
  PeripheralBleModuleEvents
>('PeripheralBleModule');
