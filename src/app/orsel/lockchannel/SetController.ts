import { DomainType } from '@orsel/foundation/constants/DomainType';
import type { Receiver } from '@orsel/foundation/results/Receiver';
import { getStampByData } from '@orsel/foundation/utils/DateTimeUtils';
import { runInAction } from 'mobx';
import { BleMessageController } from './BleMessageController';
import { CommandSender } from './CommandSender';
import { dataBLE, type LockParameter } from './dataBLE';
import { PeripheralBleConstant as ble } from './PeripheralBleConstant';
import { clockBytes } from './protocol/lockClock';
import type { LockSysConfig } from './records/LockSysConfig';

/** Settings, clock and firmware of the lock that is being managed. */
export class SetController extends CommandSender {
  sendSetAdminPwd(to: Receiver, password: string) {
    return this.send(to, ble.BLE_P_CMD_ADMIN_SET_PASSWORD_REQ, async () => [
      ...(await this.channel.AESEncryptPwd(password)),
      0,
    ]);
  }

  /** Not only the sound: any parameter, with its value in `lockInfo`. */
  sendUpdateLockSound(to: Receiver, paramId: LockParameter, lockInfo: LockSysConfig) {
    const payload = dataBLE.setLockSetParam(paramId, lockInfo);
    return this.send(to, ble.BLE_P_CMD_OPEN_HOTSPOT_REQ, payload);
  }

  sendUnlockMode(to: Receiver, lockInfo: LockSysConfig) {
    const payload = [dataBLE.setUnlockMode(lockInfo)];
    return this.send(to, ble.BLE_P_CMD_USER_SET_UNLOCK_MODE_REQ, payload);
  }

  /** Has the lock take the time of a zone, in whole hours, from the network. */
  sendNetUpdateTimeXone(to: Receiver, zone: number) {
    return this.send(to, ble.BLE_P_CMD_SNTP_REQ, [dataBLE.getNetTimeXone(zone)]);
  }

  /** Sets the lock's clock to what the user chose: "YYYY年MM月DD日" and "HH:mm". */
  sendUpdateLockLocalTime(to: Receiver, zone: number, date: string, clock: string) {
    return this.report(DomainType.SEND_MESSAGE_TO_LOCK, to, async () => {
      const day = date.replace('年', '-').replace('月', '-').replace('日', '');
      const time = getStampByData(`${day} ${clock}`);
      if (Number.isNaN(time)) {
        throw new Error(`"${date} ${clock}" is no time`);
      }
      const payload = [dataBLE.getNetTimeXone(zone), ...clockBytes(time)];
      await this.channel.sendMessage(ble.BLE_P_CMD_CLOCK_WRITE_REQ, payload);
      runInAction(() => {
        const { lockInfo } = BleMessageController.getInstance();
        if (lockInfo) {
          lockInfo.timeZone.timeStamp = time;
        }
      });
    });
  }

  // Firmware

  sendUpdateCheck(to: Receiver) {
    return this.send(to, ble.BLE_P_CMD_UPDATE_CHECK_REQ);
  }

  /** Asks what is new in the newer firmware. */
  sendGetNewUpdateDesc(to: Receiver) {
    return this.send(to, ble.BLE_P_CMD_UPDATE_NOTE_REQ);
  }

  sendUpdateLock(to: Receiver) {
    return this.send(to, ble.BLE_P_CMD_UPDATE_START_REQ);
  }

  /** Back to the factory's firmware. */
  sendRecoveryLock(to: Receiver) {
    return this.send(to, ble.BLE_P_CMD_FIRMWARE_ROLLBACK_REQ);
  }

  /** Removes all users and keys. */
  sendClearAuthData(to: Receiver) {
    return this.send(to, ble.BLE_P_CMD_CLEAR_AUTH_DATA_REQ);
  }
}
