import { managedLock } from './BleMessageController';
import { CommandSender } from './CommandSender';
import { dataBLE, type LockParameter, type LockSettings } from './dataBLE';
import { PeripheralBleConstant as ble } from './PeripheralBleConstant';

/** Network settings of the managed lock. */
export class NetController extends CommandSender {
  /** Requests the Wi-Fi networks that the lock sees. */
  getLockHotSpotListInfo() {
    return this.send(ble.BLE_P_CMD_HOTSPOT_LIST_REQ);
  }

  /** Changes the lock's home Wi-Fi, not its own hotspot. */
  sendSetLockHotspot(paramId: LockParameter, settings: LockSettings) {
    const payload = dataBLE.setLockSetParam(paramId, settings);
    return this.send(ble.BLE_P_CMD_OPEN_HOTSPOT_REQ, payload);
  }

  /** Checks the lock's Wi-Fi connection, by making the lock fetch the time from the network. */
  sendNetworkTime() {
    // China's time zone is the default.
    const zone = managedLock().lockInfo?.timeZone.timeZone ?? 8;
    return this.send(ble.BLE_P_CMD_SNTP_REQ, [dataBLE.getNetTimeXone(zone)]);
  }

  /** Requests the result of a network change that cut the connection to the phone. */
  sendConfigNetworkResult() {
    return this.send(ble.BLE_CMD_GET_CONFIG_NETWORK_RESULT_REQ);
  }
}

export const managedNetwork = () => NetController.getInstance();
