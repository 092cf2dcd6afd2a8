import { managedLock } from './BleMessageController';
import { CommandSender } from './CommandSender';
import { dataBLE, type LockParameter, type LockSettings } from './dataBLE';
import { PeripheralBleConstant as ble } from './PeripheralBleConstant';

/** The network of the lock that is being managed. */
export class NetController extends CommandSender {
  getLockHotSpotListInfo() {
    return this.send(ble.BLE_P_CMD_HOTSPOT_LIST_REQ);
  }

  sendSetLockHotspot(paramId: LockParameter, settings: LockSettings) {
    const payload = dataBLE.setLockSetParam(paramId, settings);
    return this.send(ble.BLE_P_CMD_OPEN_HOTSPOT_REQ, payload);
  }

  /** Has the lock take the time from the network; its answer tells whether it is connected. */
  sendNetworkTime() {
    const zone = managedLock().lockInfo?.timeZone.timeZone ?? 8;
    return this.send(ble.BLE_P_CMD_SNTP_REQ, [dataBLE.getNetTimeXone(zone)]);
  }

  /** Asks how a change of the network ended that cut the link. */
  sendConfigNetworkResult() {
    return this.send(ble.BLE_CMD_GET_CONFIG_NETWORK_RESULT_REQ);
  }
}

export const managedNetwork = () => NetController.getInstance();
