import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { withTimeout } from '@orsel/cloud/rest/retries';
import { locks } from '@orsel/foundation/constants/locks';
import { BLEException } from '@orsel/foundation/errors/BLEException';
import { Config } from '@orsel/foundation/session/Config';
import type {
  LockCertificate,
  PeripheralBleModuleContract,
} from '@platform/native/PeripheralBleModule';
import { callNative } from './callNative';

const { QEV } = locks.USE_LOCAL_KEY_TYPE;
// For operations that contact the key service, which may never respond.
const KEY_SERVICE_TIMEOUT_MS = 15_000;
/** Old phones need many seconds to create a key. */
const KEY_CREATION_TIMEOUT_MS = 30_000;

/**
 * The phone's keys, which never leave the native module. `owner` is the country code followed by the phone
 * number. Failures are thrown as BLEException.
 */
export abstract class PhoneKeyStore {
  /**
   * Opens the key store of a user. During sign-in, pass the new `account`: `Config` doesn't contain it yet.
   * `restoredKey` is the result of `restoreUserKey`.
   */
  async initData(
    userId: number,
    deviceId?: string,
    restoredKey: string | null = null,
    account = Config.getInstance().getAccount(),
  ) {
    const phoneId = deviceId ?? (await new SystemManager().getDeviceId());
    return withTimeout(
      callNative('initData', [userId, phoneId, restoredKey, account]),
      KEY_SERVICE_TIMEOUT_MS,
    );
  }

  /** Opens the key service. Resolves to its session ID. */
  initQEV(...service: Parameters<PeripheralBleModuleContract['initQEV']>) {
    return withTimeout(
      callNative('initQEV', service, (nativeCode) => nativeCode ?? BLEException.QEV_ERROR),
      KEY_SERVICE_TIMEOUT_MS,
    );
  }

  // User key

  /** Creates the user's key. */
  initKeyStore(owner: string) {
    return withTimeout(callNative('initKeyStore', [owner]), KEY_CREATION_TIMEOUT_MS);
  }

  /**
   * Imports the user's key from the cloud. The key is protected by `agentPwd`, which the cloud sends at
   * sign-in.
   */
  initAgentKeyStore(ticket: string, agentPwd: string, keyLabel: string, owner: string) {
    return withTimeout(
      callNative('initAgentKeyStore', [ticket, agentPwd, keyLabel, owner]),
      KEY_CREATION_TIMEOUT_MS,
    );
  }

  /** Resolves to "0" if the key can be used on this phone. */
  checkUserKeyLabelState(keyLabel: string, userId: number) {
    return callNative('checkUserKeyLabelState', [keyLabel, userId]);
  }

  /** Sends the user an SMS code for `restoreUserKey`. */
  genRestoreCode(owner: string) {
    return withTimeout(callNative('genRestoreCode', [owner]), KEY_SERVICE_TIMEOUT_MS);
  }

  restoreUserKey(code: string, cipherTextKey: string) {
    return withTimeout(callNative('restoreUserKey', [code, cipherTextKey]), KEY_SERVICE_TIMEOUT_MS);
  }

  decryptData(data: string) {
    return callNative('decryptData', [data]);
  }

  // Device keys: the user's key and the phone's own key. Locks recognize the phone by the keys' certificates.

  /** Resolves to 0 if all keys exist. */
  checkDeviceKeyStatus(userId: number) {
    return callNative('checkDeviceKeyStatus', [userId]);
  }

  deleteDeviceKey(userId: number) {
    return callNative('deleteDeviceKey', [userId]);
  }

  checkSecurityHardware() {
    return callNative('checkSecurityHardware', []);
  }

  /** Resolves to the value of `sign` in the request for the phone's certificate. */
  getCertSignData() {
    return callNative('getCertSignData', []);
  }

  /** `uid` and `did` are IDs that the cloud issued with the certificate. */
  saveCert(cert: string, uid: string, did: string) {
    return callNative('saveCert', [cert, uid, did]);
  }

  /**
   * Resolves to 16 hex digits, or to null or an empty string if the phone has no key of this type.
   * `isForLock`: false if the ID is for the cloud.
   */
  getCertId(keyType: number = QEV, isForLock = true) {
    return withTimeout(callNative('getCertId', [keyType, isForLock]), KEY_SERVICE_TIMEOUT_MS);
  }

  /** Resolves to the answer to a lock's certificate request. Both are hex strings. */
  getAuthPhoneKeyData(request: string) {
    return callNative('getAuthPhoneKeyData', [request]);
  }

  // Signatures and encryption

  /** Computes the HMAC that many cloud requests carry as `chkval`. */
  encryptDataWithHMacsha256(text: string) {
    return callNative('encryptDataWithHMacsha256', [text]);
  }

  base64GBKEncode(text: string) {
    return callNative('base64GBKEncode', [text]);
  }

  /** Resolves to a signature in Base64. `isBase64`: `data` is Base64 as well, and not plain text. */
  signDataBase64String(data: string, isBase64 = false, useKeyType: number = QEV) {
    return callNative('signDataBase64String', [data, isBase64, useKeyType]);
  }

  /** Rejects if the server's signature is invalid. */
  verifyServerSign(sign: string, data: string) {
    return callNative('verifyServerSign', [sign, data]);
  }

  /** Verifies a lock's certificate and resolves to its public key. */
  verifyLockCert(certificate: LockCertificate) {
    return callNative('verifyLockCert', [certificate]);
  }

  encryptWithLockPubKey(pubKey: string, base64: string) {
    return callNative('encryptWithLockPubKey', [pubKey, base64]);
  }

  /** Encrypts a password for the lock. In a payload, the result is always followed by a zero. */
  AESEncryptPwd(password: string) {
    return callNative('AESEncryptPwd', [password], () => BLEException.ERROR_BLE_ERROR);
  }
}
