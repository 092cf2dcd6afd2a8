import type { PeripheralBleModuleContract } from '@platform/native/PeripheralBleModule';
import { encodeId } from '../../devices/lock/fields';
import { handleLockCommand } from '../../devices/lock/handleLockCommand';
import { encryptPassword } from '../../devices/lock/passwords';
import { encrypt } from '../../keys/cipher';
import { verifyLockCertificate } from '../../keys/lockCertificate';
import { ServiceError } from '../../ServiceError';
import { bluetooth } from '../Bluetooth';
import { nativeModule } from '../PhoneModule';

export const lockRadio = nativeModule<PeripheralBleModuleContract>(
  'PeripheralBleModule',
  (world) => ({
    iosSetupBle: () => undefined,
    openAndroidBle: () => bluetooth(world).switchOn(),
    startAdvertising: (mode, lockId, keyType) => bluetooth(world).advertise(mode, lockId, keyType),
    stopAdvertising() {
      bluetooth(world).stop();
      return 0;
    },
    checkLockConnected: () => bluetooth(world).connectedLock !== undefined,
    sendMessage(command, payload) {
      const { connectedLock } = bluetooth(world);
      if (!connectedLock) {
        throw new ServiceError('ERROR_BLE_ERROR', 'No lock is connected');
      }
      handleLockCommand(connectedLock, command, Buffer.from(payload));
      return 0;
    },

    AESEncryptPwd: (password) => [...encryptPassword(world, password)],
    /**
     * Signs the lock's request with the user's key, which has type 1. Returns the ID of the phone's
     * certificate for this key, followed by the signature.
     */
    getAuthPhoneKeyData(request) {
      const { keys } = world.phone;
      const signature = Buffer.from(keys.sign(Buffer.from(request, 'hex'), 1), 'base64');
      return Buffer.concat([encodeId(keys.certificateId(1)), signature]).toString('hex');
    },
    verifyLockCert: (certificate) => verifyLockCertificate(world, certificate),
    encryptWithLockPubKey: (publicKey, data) => encrypt(Buffer.from(data, 'base64'), publicKey),
  }),
);
