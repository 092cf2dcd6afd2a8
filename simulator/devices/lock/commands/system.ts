import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { HOUR } from '../../../world/Clock';
import { concatFields, decodeClock, decodeId, decodeZone, encodeId, encodeName } from '../fields';
import type { Lock } from '../Lock';
import { LockError } from '../LockError';
import { decryptPassword } from '../passwords';
import { expectLength, type LockCommands, lockSuccess } from './Commands';
import { encodeConfiguration } from './configuration';
import { joinNetwork } from './network';

const switches: Readonly<Record<number, keyof Lock['settings'] | undefined>> = {
  [ble.BLE_P_ACTION_PARAM_ID_SOUND_ENABLED]: 'sound',
  [ble.BLE_P_ACTION_PARAM_ID_NETWORK_ENABLED]: 'wifi',
  [ble.BLE_P_ACTION_PARAM_ID_REMOTE_ENABLED]: 'remote',
  [ble.BLE_P_ACTION_PARAM_ID_CLOSE_CHECK]: 'closeCheck',
  [ble.BLE_P_ACTION_PARAM_ID_UPLOAD_ENABLED]: 'upload',
  [ble.BLE_P_ACTION_PARAM_ID_ANTI_PRY_ENABLED]: 'antiPry',
};

export const systemCommands: LockCommands = {
  [ble.BLE_P_CMD_SYS_CONFIG_REQ](lock, payload) {
    expectLength(payload, 1);
    return encodeConfiguration(lock);
  },

  [ble.BLE_P_CMD_SET_PARAM_REQ](lock, payload) {
    const [id = 0, value = 0] = payload;
    if (id === ble.BLE_P_ACTION_PARAM_ID_WIFI_SETTING) {
      return joinNetwork(lock, payload.subarray(1));
    }
    expectLength(payload, 2);
    const name = switches[id];
    if (name) {
      lock.settings[name] = value === 1;
      // When the lock's Wi-Fi is turned on, the hotspot must use the channel of the home network.
      lock.hotspot?.matchChannel();
    } else if (id === ble.BLE_P_ACTION_PARAM_ID_CONFIG_VOLUME) {
      lock.volume = value;
    } else {
      throw new Error(`There is no parameter ${id}`);
    }
    return lockSuccess(id);
  },

  [ble.BLE_P_CMD_USER_SET_UNLOCK_MODE_REQ](lock, payload) {
    expectLength(payload, 1);
    lock.unlockModes = payload[0] ?? 0;
    return lockSuccess();
  },

  [ble.BLE_P_CMD_CLOCK_WRITE_REQ](lock, payload) {
    expectLength(payload, 8);
    const zone = decodeZone(payload[0] ?? 0);
    const displayedTime = decodeClock(payload.subarray(1));
    if (Number.isNaN(displayedTime)) {
      throw new LockError('BLE_ERR_BIZ_INVALID_TIME');
    }
    lock.time = { zone, offset: displayedTime - zone * HOUR - lock.world.clock.now() };
    return lockSuccess();
  },

  [ble.BLE_P_CMD_PASS_VERIFY_REQ](lock, payload) {
    expectLength(payload, 18);
    // The encrypted password is between two constant bytes.
    if (decryptPassword(lock.world, payload.subarray(1, 17)) !== lock.adminPassword) {
      throw new LockError('BLE_ERR_BIZ_USER_PASSWORD_INVALID');
    }
    lock.isVerified = true;
    // The last byte is 1 if the phone is already a key of the lock.
    return lockSuccess(0, lock.keys.some(({ id }) => id === lock.phoneKeyId) ? 1 : 0);
  },

  [ble.BLE_P_CMD_ADMIN_SET_PASSWORD_REQ](lock, payload) {
    expectLength(payload, 17);
    lock.adminPassword = decryptPassword(lock.world, payload.subarray(0, 16));
    return lockSuccess();
  },

  /** The phone is about to disconnect. */
  [ble.BLE_P_CMD_POWER_OFF_REQ](lock, payload) {
    expectLength(payload, 1);
    lock.isVerified = false;
    lock.runLater(1000, () => lock.closeConnection());
    return undefined;
  },

  [ble.BLE_P_CMD_HEART_BEAT_RET]: () => undefined,

  [ble.BLE_CMD_DEVICE_INFO_REQ](lock, payload) {
    expectLength(payload, 9);
    if (lock.faults.busy) {
      lock.send(ble.BLE_P_CMD_LOCK_BUSY_NOTI);
      return undefined;
    }
    lock.identifyPhone(decodeId(payload.subarray(0, 8)));
    return lockSuccess(
      concatFields(encodeId(lock.serial), encodeName(lock.model), encodeName(lock.structure)),
    );
  },

  [ble.BLE_P_CMD_CLEAR_AUTH_DATA_REQ](lock) {
    lock.users = lock.users.filter(({ id }) => id === 0);
    for (const user of lock.users) {
      user.password = undefined;
    }
    lock.keys = [];
    lock.adminPassword = undefined;
    return lockSuccess();
  },
};
