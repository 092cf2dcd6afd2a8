import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { PeripheralBleConstant } from '@orsel/lockchannel/PeripheralBleConstant';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';

const bleService = () => PeripheralBleService.getInstance();

/**
 * Makes the phone visible to locks. Resolves with 0 on success, 1 if the phone has no Bluetooth, 2 if it is
 * turned off, 3 without permission, and 4 without secure key hardware.
 */
export async function startAdvertising(
  bondMode: number,
  lockId: string,
  keyType: number,
): Promise<number> {
  if (isiOS()) {
    await bleService().iosSetupBle();
  }
  return bleService().startAdvertising(bondMode, lockId, keyType);
}

/** Any lock nearby that knows a key of this phone will open. */
export const startUnlockAdvertising = (keyType: number) =>
  startAdvertising(PeripheralBleConstant.BLE_ADVERTISING_BOND_MODE_UNLOCK, '', keyType);

export async function stopAdvertising(): Promise<void> {
  await bleService().stopAdvertising();
}

/** iOS apps can't turn on Bluetooth, so this only opens the settings there. */
export async function openAndroidBle(): Promise<boolean> {
  if (isiOS()) {
    new SystemManager().iosToBluetoothSettingPage();
    return true;
  }
  return bleService().openAndroidBle();
}

/** Resolves with true if a lock is connected over Bluetooth or its hotspot. */
export const checkLockConnected = () => bleService().checkLockConnected();
