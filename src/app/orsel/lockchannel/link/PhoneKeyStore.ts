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
// In milliseconds. What these operations ask the key service for, it may never answer.
const KEY_SERVICE_TIMEOUT_MS = 15_000;
/** An old phone may take long to make a key. */
const KEY_CREATION_TIMEOUT_MS = 30_000;

/**
 * The phone's keys, which never leave the native part. `owner` is always the country code followed
 * by the phone number. A failure is a BLEException.
 */
export abstract class PhoneKeyStore {
  /**
   * Binds the key store to the user, who may only be signing in: `Config` then holds another one, or
   * none. `restoredKey` is what `restoreUserKey` gave.
   */
  async initData(
    userId: number,
    deviceId?: string,
    restoredKey: string | null = null,
    account = Config.getInstance().getAccount(),
  ) {
    const phone = deviceId ?? (await new SystemManager().getDeviceId());
    return withTimeout(
      callNative('initData', [userId, phone, restoredKey, account]),
      KEY_SERVICE_TIMEOUT_MS,
    );
  }

  /** Opens the key service and gives its session id. */
  initQEV(...service: Parameters<PeripheralBleModuleContract['initQEV']>) {
    return withTimeout(
      callNative('initQEV', service, (native) => native ?? BLEException.QEV_ERROR),
      KEY_SERVICE_TIMEOUT_MS,
    );
  }

  // The user's key

  initKeyStore(owner: string) {
    return withTimeout(callNative('initKeyStore', [owner]), KEY_CREATION_TIMEOUT_MS);
  }

  initAgentKeyStore(ticket: string, agentPwd: string, keyLabel: string, owner: string) {
    return withTimeout(
      callNative('initAgentKeyStore', [ticket, agentPwd, keyLabel, owner]),
      KEY_CREATION_TIMEOUT_MS,
    );
  }

  /** "0" when the key can be used on this phone. */
  checkUserKeyLabelState(keyLabel: string, userId: number) {
    return callNative('checkUserKeyLabelState', [keyLabel, userId]);
  }

  /** The user gets a code by SMS, with which `restoreUserKey` works. */
  genRestoreCode(owner: string) {
    return withTimeout(callNative('genRestoreCode', [owner]), KEY_SERVICE_TIMEOUT_MS);
  }

  restoreUserKey(code: string, cipherTextKey: string) {
    return withTimeout(callNative('restoreUserKey', [code, cipherTextKey]), KEY_SERVICE_TIMEOUT_MS);
  }

  decryptData(data: string) {
    return callNative('decryptData', [data]);
  }

  // The phone's own keys, by which locks know it

  /** 0 when they are all there. */
  checkDeviceKeyStatus(userId: number) {
    return callNative('checkDeviceKeyStatus', [userId]);
  }

  deleteDeviceKey(userId: number) {
    return callNative('deleteDeviceKey', [userId]);
  }

  checkSecurityHardware() {
    return callNative('checkSecurityHardware', []);
  }

  /** What the cloud signs into the phone's certificate. */
  getCertSignData() {
    return callNative('getCertSignData', []);
  }

  saveCert(cert: string, uid: string, did: string) {
    return callNative('saveCert', [cert, uid, did]);
  }

  /** 16 hex digits; null or empty when the phone has no key of this type. */
  getCertId(keyType: number = QEV, flag = true) {
    return withTimeout(callNative('getCertId', [keyType, flag]), KEY_SERVICE_TIMEOUT_MS);
  }

  /** What a lock gets that asks for the phone's certificate, both as hex text. */
  getAuthPhoneKeyData(request: string) {
    return callNative('getAuthPhoneKeyData', [request]);
  }

  // Signatures and ciphers

  /** The check value that many requests to the cloud carry (`chkval`). */
  encryptDataWithHMacsha256(text: string) {
    return callNative('encryptDataWithHMacsha256', [text]);
  }

  /** The text's GBK bytes as Base64. */
  base64GBKEncode(text: string) {
    return callNative('base64GBKEncode', [text]);
  }

  signDataBase64String(data: string, isBase64 = false, useKeyType: number = QEV) {
    return callNative('signDataBase64String', [data, isBase64, useKeyType]);
  }

  /** Fails when the signature is not the platform's. */
  verifyServerSign(sign: string, data: string) {
    return callNative('verifyServerSign', [sign, data]);
  }

  /** Checks a lock's certificate and gives the public key in it. */
  verifyLockCert(certificate: LockCertificate) {
    return callNative('verifyLockCert', [certificate]);
  }

  encryptWithLockPubKey(pubKey: string, base64: string) {
    return callNative('encryptWithLockPubKey', [pubKey, base64]);
  }

  /** A lock password as it travels to the lock. */
  AESEncryptPwd(password: string) {
    return callNative('AESEncryptPwd', [password], () => BLEException.ERROR_BLE_ERROR);
  }
}
