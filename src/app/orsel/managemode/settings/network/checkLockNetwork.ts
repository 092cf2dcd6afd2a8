import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { managedNetwork } from '@orsel/lockchannel/NetController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { networkJoin } from './networkJoin';

/** Checks whether the lock is online by making it fetch the time. Updates `managedLock().networkState`. */
export const checkLockNetwork = () =>
  managedLock().requests.sendAndWait(
    () => managedNetwork().sendNetworkTime(),
    ble.BLE_P_CMD_SNTP_RET,
    {
      timeoutMs: networkJoin.timeoutMs,
    },
  );
