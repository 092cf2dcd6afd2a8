import { managedLock } from './BleMessageController';
import { CommandSender } from './CommandSender';
import { dataBLE, type LockParameter, type LockSettings, type UnlockModes } from './dataBLE';
import { PeripheralBleConstant as ble } from './PeripheralBleConstant';
import { clockBytes } from './protocol/lockClock';

/** Settings, clock and firmware of the lock that is being managed. */
export class SetController extends CommandSender {
  sendSetAdminPwd(password: string) {
    return this.send(ble.BLE_P_CMD_ADMIN_SET_PASSWORD_REQ, async () => [
      ...(await this.channel.AESEncryptPwd(password)),
      0,
    ]);
  }

  /** Not only the sound: any parameter, with its value in `settings`. */
  sendUpdateLockSound(paramId: LockParameter, settings: LockSettings) {
    const payload = dataBLE.setLockSetParam(paramId, settings);
    return this.send(ble.BLE_P_CMD_OPEN_HOTSPOT_REQ, payload);
  }

  /** The lock gets all of them at once. */
  sendUnlockMode(modes: UnlockModes) {
    const payload = [dataBLE.setUnlockMode(modes)];
    return this.send(ble.BLE_P_CMD_USER_SET_UNLOCK_MODE_REQ, payload);
  }

  /** Has the lock take the time of a zone, in whole hours, from the network. */
  sendNetUpdateTimeXone(zone: number) {
    return this.send(ble.BLE_P_CMD_SNTP_REQ, [dataBLE.getNetTimeXone(zone)]);
  }

  /** Sets the lock's clock: to what the phone's shows at `time`. */
  sendUpdateLockLocalTime(zone: number, time: number) {
    const payload = [dataBLE.getNetTimeXone(zone), ...clockBytes(time)];
    return this.send(ble.BLE_P_CMD_CLOCK_WRITE_REQ, payload);
  }

  // Firmware

  sendUpdateCheck() {
    return this.send(ble.BLE_P_CMD_UPDATE_CHECK_REQ);
  }

  /** Asks what is new in the newer firmware. */
  sendGetNewUpdateDesc() {
    return this.send(ble.BLE_P_CMD_UPDATE_NOTE_REQ);
  }

  sendUpdateLock() {
    return this.send(ble.BLE_P_CMD_UPDATE_START_REQ);
  }

  /** Back to the factory's firmware. */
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
