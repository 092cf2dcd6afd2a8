import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { inTime } from '@orsel/cloud/rest/retries';
import { locks } from '@orsel/foundation/constants/locks';
import { BLEException } from '@orsel/foundation/errors/BLEException';
import { Config } from '@orsel/foundation/session/Config';
import type {
  LockCertificate,
  PeripheralBleModuleContract,
} from '@platform/native/PeripheralBleModule';
import { askPhone } from './callNative';

const { QEV } = locks.USE_LOCAL_KEY_TYPE;
// In milliseconds. What these operations ask the key service for, it may never answer.
const PATIENCE = 15_000;
/** An old phone may take long to make a key. */
const KEY_PATIENCE = 30_000;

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
    return inTime(askPhone('initData', [userId, phone, restoredKey, account]), PATIENCE);
  }

  /** Opens the key service and gives its session id. */
  initQEV(...service: Parameters<PeripheralBleModuleContract['initQEV']>) {
    return inTime(
      askPhone('initQEV', service, (native) => native ?? BLEException.QEV_ERROR),
      PATIENCE,
    );
  }

  // The user's key

  initKeyStore(owner: string) {
    return inTime(askPhone('initKeyStore', [owner]), KEY_PATIENCE);
  }

  initAgentKeyStore(ticket: string, agentPwd: string, keyLabel: string, owner: string) {
    return inTime(askPhone('initAgentKeyStore', [ticket, agentPwd, keyLabel, owner]), KEY_PATIENCE);
  }

  /** "0" when the key can be used on this phone. */
  checkUserKeyLabelState(keyLabel: string, userId: number) {
    return askPhone('checkUserKeyLabelState', [keyLabel, userId]);
  }

  /** The user gets a code by SMS, with which `restoreUserKey` works. */
  genRestoreCode(owner: string) {
    return inTime(askPhone('genRestoreCode', [owner]), PATIENCE);
  }

  restoreUserKey(code: string, cipherTextKey: string) {
    return inTime(askPhone('restoreUserKey', [code, cipherTextKey]), PATIENCE);
  }

  decryptData(data: string) {
    return askPhone('decryptData', [data]);
  }

  // The phone's own keys, by which locks know it

  /** 0 when they are all there. */
  checkDeviceKeyStatus(userId: number) {
    return askPhone('checkDeviceKeyStatus', [userId]);
  }

  deleteDeviceKey(userId: number) {
    return askPhone('deleteDeviceKey', [userId]);
  }

  checkSecurityHardware() {
    return askPhone('checkSecurityHardware', []);
  }

  /** What the cloud signs into the phone's certificate. */
  getCertSignData() {
    return askPhone('getCertSignData', []);
  }

  saveCert(cert: string, uid: string, did: string) {
    return askPhone('saveCert', [cert, uid, did]);
  }

  /** 16 hex digits; null or empty when the phone has no key of this type. */
  getCertId(keyType: number = QEV, flag = true) {
    return inTime(askPhone('getCertId', [keyType, flag]), PATIENCE);
  }

  /** What a lock gets that asks for the phone's certificate, both as hex text. */
  getAuthPhoneKeyData(request: string) {
    return askPhone('getAuthPhoneKeyData', [request]);
  }

  // Signatures and ciphers

  /** The check value that many requests to the cloud carry (`chkval`). */
  encryptDataWithHMacsha256(text: string) {
    return askPhone('encryptDataWithHMacsha256', [text]);
  }

  /** The text's GBK bytes as Base64. */
  base64GBKEncode(text: string) {
    return askPhone('base64GBKEncode', [text]);
  }

  signDataBase64String(data: string, isBase64 = false, useKeyType: number = QEV) {
    return askPhone('signDataBase64String', [data, isBase64, useKeyType]);
  }

  /** Fails when the signature is not the platform's. */
  verifyServerSign(sign: string, data: string) {
    return askPhone('verifyServerSign', [sign, data]);
  }

  /** Checks a lock's certificate and gives the public key in it. */
  verifyLockCert(certificate: LockCertificate) {
    return askPhone('verifyLockCert', [certificate]);
  }

  encryptWithLockPubKey(pubKey: string, base64: string) {
    return askPhone('encryptWithLockPubKey', [pubKey, base64]);
  }

  /** A lock password as it travels to the lock. */
  AESEncryptPwd(password: string) {
    return askPhone('AESEncryptPwd', [password], () => BLEException.ERROR_BLE_ERROR);
  }
}
