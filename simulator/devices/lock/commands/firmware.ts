import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { gbkBytes } from '../../../keys/gbk';
import { u16 } from '../fields';
import { factorySettings, type Lock } from '../Lock';
import { type Commands, good } from './Commands';

const notes = '1. 指纹识别更快\\r2. The battery lasts longer';

/** The lock starts anew, which ends the link. */
function restart(lock: Lock, change: () => void) {
  lock.soon(2000, () => {
    change();
    lock.hangUp();
  });
  return good();
}

export const firmware: Commands = {
  /** 0 an update, 1 an upgrade, 2 neither. */
  [ble.BLE_P_CMD_UPDATE_CHECK_REQ]: ({ newFirmware, isUpgradeReady }) =>
    u16(newFirmware ? Number(isUpgradeReady) : 2),

  [ble.BLE_P_CMD_UPDATE_NOTE_REQ]() {
    const text = gbkBytes(notes);
    return good(u16(text.length), text);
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
