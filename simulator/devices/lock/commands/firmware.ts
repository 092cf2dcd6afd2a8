import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { encodeGbk } from '../../../keys/gbk';
import { u16 } from '../fields';
import { factorySettings, type Lock } from '../Lock';
import { type LockCommands, lockSuccess } from './Commands';

// The lock sends line breaks as a backslash and an "r".
const releaseNotes = '1. 指纹识别更快\\r2. 电池更耐用';

/** Restarts the lock and applies `change`, even if the phone has disconnected. */
function restart(lock: Lock, change: () => void) {
  lock.world.clock.schedule(2000, () => {
    lock.isVerified = false;
    lock.closeConnection();
    if (lock.faults.losesPower) {
      lock.world.events.add({
        kind: 'world',
        title: `The update of the ${lock.model} lock failed`,
      });
    } else {
      change();
    }
  });
  return lockSuccess();
}

export const firmware: LockCommands = {
  /** 0 for an update, 1 for an upgrade (a new major version), 2 if there is no new firmware. */
  [ble.BLE_P_CMD_UPDATE_CHECK_REQ]: ({ newFirmware, isUpgradeReady }) =>
    u16(newFirmware ? Number(isUpgradeReady) : 2),

  [ble.BLE_P_CMD_UPDATE_NOTE_REQ]() {
    const text = encodeGbk(releaseNotes);
    return lockSuccess(u16(text.length), text);
  },

  [ble.BLE_P_CMD_UPDATE_START_REQ]: (lock) =>
    restart(lock, () => {
      lock.firmware = lock.newFirmware ?? lock.firmware;
      lock.newFirmware = undefined;
    }),

  /**
   * Resets the settings, the network and the management password. Keeps the firmware, the users and the keys.
   */
  [ble.BLE_P_CMD_FIRMWARE_ROLLBACK_REQ]: (lock) =>
    restart(lock, () => {
      lock.adminPassword = undefined;
      lock.network = undefined;
      lock.settings = factorySettings();
    }),
};
