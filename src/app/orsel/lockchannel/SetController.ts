import { managedLock } from './BleMessageController';
import { CommandSender } from './CommandSender';
import { dataBLE, type LockParameter, type LockSettings, type UnlockModes } from './dataBLE';
import { PeripheralBleConstant as ble } from './PeripheralBleConstant';
import { clockBytes } from './protocol/lockClock';

/** Settings, clock and firmware of the managed lock. */
export class SetController extends CommandSender {
  sendSetAdminPwd(password: string) {
    return this.send(ble.BLE_P_CMD_ADMIN_SET_PASSWORD_REQ, async () => [
      ...(await this.channel.AESEncryptPwd(password)),
      0,
    ]);
  }

  /** Sets any parameter, not only the sound, to its value in `settings`. */
  sendUpdateLockSound(paramId: LockParameter, settings: LockSettings) {
    const payload = dataBLE.setLockSetParam(paramId, settings);
    return this.send(ble.BLE_P_CMD_SET_PARAM_REQ, payload);
  }

  /** Sets the allowed ways to open the door. */
  sendUnlockMode(modes: UnlockModes) {
    const payload = [dataBLE.setUnlockMode(modes)];
    return this.send(ble.BLE_P_CMD_USER_SET_UNLOCK_MODE_REQ, payload);
  }

  /**
   * Sets the lock's time zone, and makes the lock fetch the time from the network. `zone`: hours east of UTC.
   */
  sendNetUpdateTimeXone(zone: number) {
    return this.send(ble.BLE_P_CMD_SNTP_REQ, [dataBLE.getNetTimeXone(zone)]);
  }

  /**
   * Sets the lock's time zone and clock. `time`: timestamp in milliseconds, sent as the phone's local time.
   */
  sendUpdateLockLocalTime(zone: number, time: number) {
    const payload = [dataBLE.getNetTimeXone(zone), ...clockBytes(time)];
    return this.send(ble.BLE_P_CMD_CLOCK_WRITE_REQ, payload);
  }

  // Firmware

  sendUpdateCheck() {
    return this.send(ble.BLE_P_CMD_UPDATE_CHECK_REQ);
  }

  sendGetNewUpdateDesc() {
    return this.send(ble.BLE_P_CMD_UPDATE_NOTE_REQ);
  }

  /** Starts the firmware update. */
  sendUpdateLock() {
    return this.send(ble.BLE_P_CMD_UPDATE_START_REQ);
  }

  /** Restores the factory firmware. */
  sendRecoveryLock() {
    return this.send(ble.BLE_P_CMD_FIRMWARE_ROLLBACK_REQ);
  }

  /** Removes all users and keys. */
  sendClearAuthData() {
    managedLock().deletions.set(ble.BLE_P_CLEAR_AUTH_DATA_RET, {});
    return this.send(ble.BLE_P_CMD_CLEAR_AUTH_DATA_REQ);
  }
}

export const managedSettings = () => SetController.getInstance();
