import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { PeripheralBleConstant } from '@orsel/lockchannel/PeripheralBleConstant';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';

const bleService = () => PeripheralBleService.getInstance();

/** Makes the phone visible to locks. Resolves with a code such as `BLUETOOTH_NOT_OPEN`. */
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

/** Until advertising stops, anybody can open the user's locks near the phone by touching them. */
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

export const checkLockConnected = () => bleService().checkLockConnected();
