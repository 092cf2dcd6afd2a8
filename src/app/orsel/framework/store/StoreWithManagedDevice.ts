import type { LockMessage } from '@orsel/lockchannel/LockMessage';
import { PeripheralBleConstant } from '@orsel/lockchannel/PeripheralBleConstant';
import { BleConstant } from '@orsel/sanitizer/logic/BleConstant';
import type { SanitizerMessage } from '@orsel/sanitizer/logic/SanitizerMessage';
import type { BaseComponent } from '../BaseComponent';
import { shownLogs } from '../lockentry/lockLogs';
import { StoreWithKeepAlivePopups } from './StoreWithKeepAlivePopups';

/** More comes after these, so the loading indicator stays for the screen to hide. */
const answersUnderWay: ReadonlySet<number> = new Set([
  BleConstant.CMD_SET_CHANGE_UPDATA_MODE_ACK,
  BleConstant.CMD_SET_TOF_STATE_ACK,
  BleConstant.CMD_GET_WIFI_LIST_ACK,
  BleConstant.CMD_SEND_WIFI_INFO_ACK,
  BleConstant.CMD_GET_SYSTEM_INFO_ACK,
  BleConstant.CMD_GET_DEVICE_WIFI_INFO_ACK,
]);

/** Messages of the device that is being managed. Every screen that listens to it calls these first. */
export abstract class StoreWithManagedDevice<
  View extends BaseComponent = BaseComponent,
> extends StoreWithKeepAlivePopups<View> {
  superOnReceiveF8DeviceMessage(message: LockMessage): void {
    if (message.cmd !== PeripheralBleConstant.BLE_P_CMD_CLOSE_SOCKET_NOTI) {
      this.pageView.hidenHUDLoading();
    }
    if (message.cmd === PeripheralBleConstant.BLE_CMD_LOG_READ_EVENTS_RET) {
      message.data.changeLogs = shownLogs(message.data.logs);
    }
  }

  superOnReceiveSanitizerDeviceMessage({ cmd }: SanitizerMessage): void {
    if (!answersUnderWay.has(cmd)) {
      this.pageView.hidenHUDLoading();
    }
  }
}
