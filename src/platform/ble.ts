import { BleManager, ScanMode } from 'react-native-ble-plx';
import type {
  BleCentral,
  BleCharacteristic,
  BleState,
  GattService,
  ScannedDevice,
} from './ble.types';

const UNKNOWN_STATE_TIMEOUT_MS = 10_000;

let bleManager: BleManager | undefined;

function getManager(): BleManager {
  bleManager ??= new BleManager();
  return bleManager;
}

/** On iOS the state is unknown until the user has answered the permission prompt. */
async function waitForKnownState(): Promise<BleState> {
  const state = await getManager().state();
  if (state !== 'Unknown') {
    return state;
  }
  return new Promise((resolve) => {
    const finish = (result: BleState) => {
      clearTimeout(timer);
      subscription.remove();
      resolve(result);
    };
    // `true` also reports the current state, which may have become known in the meantime.
    const subscription = getManager().onStateChange(
      (next) => next !== 'Unknown' && finish(next),
      true,
    );
    const timer = setTimeout(() => finish(state), UNKNOWN_STATE_TIMEOUT_MS);
  });
}

export const ble: BleCentral = {
  state: waitForKnownState,
  onStateChange(handler) {
    const subscription = getManager().onStateChange(handler, false);
    return () => subscription.remove();
  },
  async startScan(allowDuplicates, handler) {
    // The default mode scans only a tenth of the time, which is too slow for a waiting user.
    const options = { allowDuplicates, scanMode: ScanMode.LowLatency };
    await Promise.all([
      // Otherwise the handler of a failed earlier scan would also receive the devices of this one.
      getManager().stopDeviceScan(),
      getManager().startDeviceScan(null, options, (error, device) =>
        handler(error, device && toScannedDevice(device)),
      ),
    ]);
  },
  stopScan: () => getManager().stopDeviceScan(),
  async connect(deviceId) {
    await getManager().connectToDevice(deviceId, { autoConnect: false });
  },
  async disconnect(deviceId) {
    await getManager().cancelDeviceConnection(deviceId);
  },
  onDisconnected(deviceId, handler) {
    const subscription = getManager().onDeviceDisconnected(deviceId, handler);
    return () => subscription.remove();
  },
  async discover(deviceId) {
    await getManager().discoverAllServicesAndCharacteristicsForDevice(deviceId);
    const services = await getManager().servicesForDevice(deviceId);
    return services.map(({ uuid, isPrimary }): GattService => ({ uuid, isPrimary }));
  },
  async characteristics(deviceId, service) {
    const found = await getManager().characteristicsForDevice(deviceId, service);
    return found.map(
      (characteristic): BleCharacteristic => ({
        uuid: characteristic.uuid,
        isReadable: characteristic.isReadable,
        isWritableWithResponse: characteristic.isWritableWithResponse,
        isWritableWithoutResponse: characteristic.isWritableWithoutResponse,
        isNotifiable: characteristic.isNotifiable,
        isIndicatable: characteristic.isIndicatable,
      }),
    );
  },
  async write({ deviceId, service, characteristic }, value, withResponse) {
    await (withResponse
      ? getManager().writeCharacteristicWithResponseForDevice(
          deviceId,
          service,
          characteristic,
          value,
        )
      : getManager().writeCharacteristicWithoutResponseForDevice(
          deviceId,
          service,
          characteristic,
          value,
        ));
  },
  monitor({ deviceId, service, characteristic }, handler) {
    const subscription = getManager().monitorCharacteristicForDevice(
      deviceId,
      service,
      characteristic,
      (error, changed) => handler(error, changed?.value ?? null),
    );
    return () => subscription.remove();
  },
};

/** Converts the library's device object, which has methods, to plain data. */
function toScannedDevice({ id, name, localName, rssi, serviceData, serviceUUIDs }: ScannedDevice) {
  return { id, name, localName, rssi, serviceData, serviceUUIDs };
}
