import { settings } from '@orsel/foundation/settings';
import type { PeripheralBleModuleContract } from '@platform/native/PeripheralBleModule';
import { checkValueOf } from '../../keys/checkValue';
import { verify } from '../../keys/cipher';
import { encodeGbk } from '../../keys/gbk';
import { serverKey } from '../../keys/serverKey';
import { ServiceError } from '../../ServiceError';
import { nativeModule } from '../PhoneModule';

const { keyTokenServiceUrl, keyProtectionUrl, keyServiceUrl } = settings;

/** The native module for locks also manages the phone's keys. The other operations are in lockRadio.ts. */
export const keyStore = nativeModule<PeripheralBleModuleContract>(
  'PeripheralBleModule',
  (world) => {
    const { phone } = world;
    const { keys } = phone;
    // For operations that return a status, 0 or "0" means success. Key type 1 is the user's key.
    return {
      checkSecurityHardware() {
        // After this call, `startAdvertising` doesn't report missing hardware again.
        keys.hasReportedMissingHardware = !keys.hasSecureHardware;
        return keys.hasSecureHardware;
      },
      initQEV(path, tokenServiceUrl, protectionUrl, serviceUrl, ticket) {
        if (!phone.online) {
          throw new ServiceError('DA_ERROR_CLOUD_CNT_CONNECT_HOST');
        }
        const config = [path, tokenServiceUrl, protectionUrl, serviceUrl].join(' ');
        const folder = phone.properties.os === 'android' ? '/qev' : '';
        if (config !== [folder, keyTokenServiceUrl, keyProtectionUrl, keyServiceUrl].join(' ')) {
          throw new ServiceError('QEV_ERROR', `The key service doesn't use ${config}`);
        }
        return keys.openSession(ticket);
      },
      initData: (userId, deviceId, restoredKey) =>
        keys.bindUser(String(userId), deviceId, restoredKey),
      initKeyStore: (fullPhoneNumber) => keys.createUserKey(fullPhoneNumber),
      /** Imports a key that the cloud has created for the user. */
      initAgentKeyStore: (ticket, password, label, fullPhoneNumber) =>
        keys.importUserKey(ticket, password, label, fullPhoneNumber),
      checkUserKeyLabelState: (label) => (keys.selectUserKey(label) ? '0' : '1'),
      genRestoreCode(fullPhoneNumber) {
        const code = keys.newRestoreCode(fullPhoneNumber);
        phone.receiveSms('Halvenmark', `${code} restores your key on this phone.`, code);
      },
      restoreUserKey: (code, backup) => keys.restore(code, backup),
      checkDeviceKeyStatus: () => (keys.certificateId(1) ? 0 : 1),
      deleteDeviceKey: () => keys.clear(),
      getCertSignData: () => keys.signCertificateRequest(),
      saveCert: (cert, uid, did) => keys.saveCertificate({ cert, uid, did }),
      getCertId: (keyType) => keys.certificateId(keyType),
      /** Computes the `chkval` of a cloud request. */
      encryptDataWithHMacsha256: (text) => checkValueOf(world, text),
      base64GBKEncode: (text) => encodeGbk(text).toString('base64'),
      signDataBase64String: (data, isBase64, keyType) =>
        keys.sign(isBase64 ? Buffer.from(data, 'base64') : encodeGbk(data), keyType),
      decryptData: (data) => keys.decrypt(data),
      verifyServerSign(signature, data) {
        if (!verify(Buffer.from(data, 'utf8'), signature, serverKey(world).publicKey)) {
          throw new ServiceError('ERR_VERIFY_SERVER_SIGN_FAIL');
        }
      },
    };
  },
);
