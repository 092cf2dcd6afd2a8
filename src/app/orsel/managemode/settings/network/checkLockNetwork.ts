import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { managedNetwork } from '@orsel/lockchannel/NetController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { networkJoin } from './networkJoin';

/**
 * Has the lock take the time from its network, which only one can do that has reached it:
 * `BleMessageController` keeps how it stands.
 */
export const checkLockNetwork = () =>
  managedLock().requests.sendAndWait(
    () => managedNetwork().sendNetworkTime(),
    ble.BLE_P_CMD_SNTP_RET,
    {
      timeoutMs: networkJoin.timeoutMs,
    },
  );
