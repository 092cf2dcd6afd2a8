import type { Receiver } from '@orsel/foundation/results/Receiver';
import { BleMessageController } from './BleMessageController';
import { CommandSender } from './CommandSender';
import { dataBLE, type LockParameter } from './dataBLE';
import { PeripheralBleConstant as ble } from './PeripheralBleConstant';
import type { LockSysConfig } from './records/LockSysConfig';

/** The network of the lock that is being managed. */
export class NetController extends CommandSender {
  getLockHotSpotListInfo(to: Receiver) {
    return this.send(to, ble.BLE_P_CMD_HOTSPOT_LIST_REQ);
  }

  sendSetLockHotspot(to: Receiver, paramId: LockParameter, lockInfo: LockSysConfig) {
    const payload = dataBLE.setLockSetParam(paramId, lockInfo);
    return this.send(to, ble.BLE_P_CMD_OPEN_HOTSPOT_REQ, payload);
  }

  /** Has the lock take the time from the network; its answer tells whether it is connected. */
  sendNetworkTime(to: Receiver) {
    const zone = BleMessageController.getInstance().lockInfo?.timeZone.timeZone ?? 8;
    return this.send(to, ble.BLE_P_CMD_SNTP_REQ, [dataBLE.getNetTimeXone(zone)]);
  }

  /** Asks how a change of the network ended that cut the link. */
  sendConfigNetworkResult(to: Receiver) {
    return this.send(to, ble.BLE_CMD_GET_CONFIG_NETWORK_RESULT_REQ);
  }
}
