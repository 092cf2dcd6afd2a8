import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { BLEException } from '@orsel/foundation/errors/BLEException';
import { Log_W } from '@orsel/foundation/log/Log';
import { isAndroid, isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { BleConstant as ble } from '../BleConstant';
import { BleSanitizerModel } from '../BleSanitizerModel';
import { BleService } from '../BleService';
import { BleTimeoutError, type WaitOptions, waitForEvent } from './waitForEvent';

// Connects the phone to a sanitizer over Bluetooth.

const bleService = () => BleService.getInstance();

/** Returns one of the `BLUETOOTH_…` constants. Doesn't check the location services. */
export async function getBleStatus(): Promise<number> {
  if (isiOS()) {
    await bleService().iOSInitBle();
  }
  return bleService().getBleStatus();
}

/** Like `getBleStatus`, but also checks the location services, which Android needs for scanning. */
async function checkBluetooth(): Promise<number> {
  const state = await getBleStatus();
  if (state !== ble.BLUETOOTH_OPEN_SUCCESS || !isAndroid()) {
    return state;
  }
  return (await new SystemManager().gpsIsOpen()) ? state : ble.BLUETOOTH_GPS_NOT_OPEN;
}

/** Creates the scan filter for one sanitizer. */
export function toBleSanitizerModel(
  macAddr: string,
  profile: Pick<DeviceProfile, 'advInfo'> | null,
) {
  const advInfo = profile?.advInfo ?? {};
  return new BleSanitizerModel(
    macAddr,
    advInfo.advNameMark,
    advInfo.notifyServiceUUID,
    advInfo.notifyCharacteristicUUID,
    advInfo.sendServiceUUID,
    advInfo.sendCharacteristicUUID,
    advInfo.bleManufacturerId,
  );
}

/**
 * Scans for a sanitizer and connects to it. If this fails, the code of the error is one of the `BLUETOOTH_…`
 * constants or a connection state such as `NOT_FOUND_DEVICE`.
 */
export async function scanAndConnect(
  model: BleSanitizerModel,
  options: WaitOptions,
): Promise<void> {
  const state = await checkBluetooth();
  if (state !== ble.BLUETOOTH_OPEN_SUCCESS) {
    throw new BLEException(state, 'Bluetooth is not available');
  }
  await scanFor(model, options);
  // Always `NORMAL`, even for binding. The sanitizer learns the real purpose during authentication.
  await connect(model.macAddress, ble.CONNECT_DEVICE_TYPE_NORMAL, options);
}

async function scanFor(model: BleSanitizerModel, options: WaitOptions): Promise<void> {
  try {
    await waitForEvent(
      () => bleService().scanDevices(model, options.timeoutMs),
      {
        // The scan reports only this sanitizer.
        onDiscoverDevice: () => true,
        onBleConnectState(state) {
          // Other states belong to the previous connection.
          if (state === ble.BLE_OFF || state === ble.NOT_FOUND_DEVICE) {
            throw connectionError(state);
          }
        },
      },
      options,
    );
  } catch (error) {
    throw error instanceof BleTimeoutError ? connectionError(ble.NOT_FOUND_DEVICE) : error;
  } finally {
    stopScan();
  }
}

async function connect(mac: string, connectType: number, options: WaitOptions): Promise<void> {
  try {
    await waitForEvent(
      () => bleService().connectDevice(mac, connectType),
      {
        onBleConnectState(state) {
          if (state === ble.BLE_DISCONNECTED) {
            // This is the end of the previous connection.
            return undefined;
          }
          if (state !== ble.BIND_SUCCESS) {
            throw connectionError(state);
          }
          return true;
        },
      },
      options,
    );
  } catch (error) {
    disconnectSanitizer(mac);
    throw error instanceof BleTimeoutError ? connectionError(ble.BLE_CONNECT_ERROR) : error;
  }
}

const connectionError = (state: number) =>
  new BLEException(state, `The sanitizer could not be connected, state ${state}`);

function stopScan() {
  bleService()
    .stopScan()
    .catch((error) => Log_W('The scan for sanitizers could not be stopped', error));
}

export async function disconnectOnFailure<Result>(
  mac: string,
  work: () => Promise<Result>,
): Promise<Result> {
  try {
    return await work();
  } catch (error) {
    disconnectSanitizer(mac);
    throw error;
  }
}

export function disconnectSanitizer(mac: string): void {
  bleService()
    .disConnected(mac)
    .catch((error) => Log_W('The connection to the sanitizer could not be closed', error));
}
