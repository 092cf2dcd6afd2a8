import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { BLEException } from '@orsel/foundation/errors/BLEException';
import { Log_W } from '@orsel/foundation/log/Log';
import { isAndroid, isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { BleConstant as ble } from '../BleConstant';
import { BleSanitizerModel } from '../BleSanitizerModel';
import { BleService } from '../BleService';
import { BleTimeoutError, type WaitOptions, waitForEvent } from './waitForEvent';

// From the phone's Bluetooth to an open link. What the sanitizer is asked over that stands elsewhere.

const bleService = () => BleService.getInstance();

/** One of the first four `BLUETOOTH_…` states. */
export async function getBleStatus(): Promise<number> {
  if (isiOS()) {
    await bleService().iOSInitBle();
  }
  return bleService().getBleStatus();
}

/** Any of the `BLUETOOTH_…` states: what keeps the phone from looking for a sanitizer, if anything. */
async function checkBluetooth(): Promise<number> {
  const state = await getBleStatus();
  if (state !== ble.BLUETOOTH_OPEN_SUCCESS || !isAndroid()) {
    return state;
  }
  return (await new SystemManager().gpsIsOpen()) ? state : ble.BLUETOOTH_GPS_NOT_OPEN;
}

/** How to find a sanitizer: by its address, and by what its model's profile tells. */
export function toBleSanitizerModel(
  macAddr: string,
  profile: Pick<DeviceProfile, 'advInfo'> | null,
) {
  const about = profile?.advInfo ?? {};
  return new BleSanitizerModel(
    macAddr,
    about.advNameMark,
    about.notifyServiceUUID,
    about.notifyCharacteristicUUID,
    about.sendServiceUUID,
    about.sendCharacteristicUUID,
    about.bleManufacturerId,
  );
}

/**
 * Looks for a sanitizer and opens the link to it. Fails with the `BLUETOOTH_…` state that is in the way,
 * or with the state of the link: NOT_FOUND_DEVICE, for one, when it doesn't show.
 */
export async function scanAndConnect(
  model: BleSanitizerModel,
  waiting: WaitOptions,
): Promise<void> {
  const state = await checkBluetooth();
  if (state !== ble.BLUETOOTH_OPEN_SUCCESS) {
    throw new BLEException(state, "The phone's Bluetooth can't be used");
  }
  await scanFor(model, waiting);
  await connect(model.macAddress, ble.CONNECT_DEVICE_TYPE_NORMAL, waiting);
}

async function scanFor(model: BleSanitizerModel, waiting: WaitOptions): Promise<void> {
  try {
    await waitForEvent(
      () => bleService().scanDevices(model, waiting.timeoutMs),
      {
        // Only the one meant is reported, and not every phone writes its address as the cloud does.
        onDiscoverDevice: () => true,
        onBleConnectState(link) {
          // Others are still told of the link before.
          if (link === ble.BLE_OFF || link === ble.NOT_FOUND_DEVICE) {
            throw connectionError(link);
          }
        },
      },
      waiting,
    );
  } catch (error) {
    throw error instanceof BleTimeoutError ? connectionError(ble.NOT_FOUND_DEVICE) : error;
  } finally {
    stopScan();
  }
}

/** Fails with the state of the link when it doesn't come about. */
async function connect(mac: string, connectType: number, waiting: WaitOptions): Promise<void> {
  try {
    await waitForEvent(
      () => bleService().connectDevice(mac, connectType),
      {
        onBleConnectState(link) {
          if (link === ble.BLE_DISCONNECTED) {
            // There was no link yet that could have been lost: this is still the one before.
            return undefined;
          }
          if (link !== ble.BIND_SUCCESS) {
            throw connectionError(link);
          }
          return true;
        },
      },
      waiting,
    );
  } catch (error) {
    disconnectSanitizer(mac);
    throw error instanceof BleTimeoutError ? connectionError(ble.BLE_CONNECT_ERROR) : error;
  }
}

const connectionError = (state: number) =>
  new BLEException(state, `There is no link to the sanitizer, state ${state}`);

function stopScan() {
  bleService()
    .stopScan()
    .catch((error) => Log_W('The search for a sanitizer did not end', error));
}

/** For work over an open link that nobody needs when the work has failed. */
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
    .catch((error) => Log_W('The link to the sanitizer did not end', error));
}
