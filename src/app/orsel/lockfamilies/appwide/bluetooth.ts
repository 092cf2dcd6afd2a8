import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { PeripheralBleConstant } from '@orsel/lockchannel/PeripheralBleConstant';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';

const channel = () => PeripheralBleService.getInstance();

export interface AdvertisingStart {
  /** 0 advertising, 1 no Bluetooth, 2 switched off, 3 not allowed, 4 no secure key hardware. */
  retCode: number;
  /** Whether the user is to be told when it has failed. */
  isShowAlert: boolean;
}

/** Has the phone wait for a lock. Nothing happens in the normal mode. */
export async function startAdvertising(
  bondMode: number,
  isShowAlert: boolean,
  lockId: string,
  keyType: number,
): Promise<AdvertisingStart | undefined> {
  if (bondMode === PeripheralBleConstant.BLE_ADVERTISING_BOND_MODE_NORMAL) {
    return undefined;
  }
  if (isiOS()) {
    await channel().iosSetupBle();
  }
  const retCode = await channel().startAdvertising(bondMode, lockId, keyType);
  return { retCode, isShowAlert };
}

/** Any lock that has a key of this phone opens when it comes near. */
export const startUnlockAdvertising = (keyType: number) =>
  startAdvertising(PeripheralBleConstant.BLE_ADVERTISING_BOND_MODE_UNLOCK, true, '', keyType);

export async function stopAdvertising(): Promise<true> {
  await channel().stopAdvertising();
  return true;
}

export const openAndroidBle = () => channel().openAndroidBle();
export const checkLockConnected = () => channel().checkLockConnected();
