import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { PeripheralBleConstant } from '@orsel/lockchannel/PeripheralBleConstant';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';

const channel = () => PeripheralBleService.getInstance();

/**
 * Has the phone wait for a lock. Gives 0 when it does, else 1 no Bluetooth, 2 switched off, 3 not
 * allowed, 4 no secure key hardware.
 */
export async function startAdvertising(
  bondMode: number,
  lockId: string,
  keyType: number,
): Promise<number> {
  if (isiOS()) {
    await channel().iosSetupBle();
  }
  return channel().startAdvertising(bondMode, lockId, keyType);
}

/** Any lock that has a key of this phone opens when it comes near. */
export const startUnlockAdvertising = (keyType: number) =>
  startAdvertising(PeripheralBleConstant.BLE_ADVERTISING_BOND_MODE_UNLOCK, '', keyType);

export async function stopAdvertising(): Promise<void> {
  await channel().stopAdvertising();
}

/** No app can switch an iPhone's Bluetooth on: its user does that in the settings, and comes back some time. */
export async function openAndroidBle(): Promise<boolean> {
  if (isiOS()) {
    new SystemManager().iosToBluetoothSettingPage();
    return true;
  }
  return channel().openAndroidBle();
}
export const checkLockConnected = () => channel().checkLockConnected();
