import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { encodeGbk } from '../../../keys/gbk';
import { u16 } from '../fields';
import { factorySettings, type Lock } from '../Lock';
import { type LockCommands, lockSuccess } from './Commands';

const notes = '1. 指纹识别更快\\r2. 电池更耐用';

/**
 * The lock goes on by itself, whether or not the phone stays, and starts anew. Until all is in place it
 * keeps the firmware that it has, so that it opens whatever comes between.
 */
function restart(lock: Lock, change: () => void) {
  lock.world.clock.schedule(2000, () => {
    lock.isVerified = false;
    lock.closeConnection();
    if (lock.faults.losesPower) {
      lock.world.events.add({ kind: 'world', title: `The ${lock.model} lock keeps its firmware` });
    } else {
      change();
    }
  });
  return lockSuccess();
}

export const firmware: LockCommands = {
  /** 0 an update, 1 an upgrade, 2 neither. */
  [ble.BLE_P_CMD_UPDATE_CHECK_REQ]: ({ newFirmware, isUpgradeReady }) =>
    u16(newFirmware ? Number(isUpgradeReady) : 2),

  [ble.BLE_P_CMD_UPDATE_NOTE_REQ]() {
    const text = encodeGbk(notes);
    return lockSuccess(u16(text.length), text);
  },

  [ble.BLE_P_CMD_UPDATE_START_REQ]: (lock) =>
    restart(lock, () => {
      lock.firmware = lock.newFirmware ?? lock.firmware;
      lock.newFirmware = undefined;
    }),

  /** Settings and management password go; people and keys stay. */
  [ble.BLE_P_CMD_FIRMWARE_ROLLBACK_REQ]: (lock) =>
    restart(lock, () => {
      lock.adminPassword = undefined;
      lock.network = undefined;
      lock.settings = factorySettings();
    }),
};
