import { BleManager, ScanMode } from 'react-native-ble-plx';
import type {
  BleCentral,
  BleCharacteristic,
  BleState,
  GattService,
  ScannedDevice,
} from './ble.types';

/** In ms. */
const UNKNOWN_STATE_TIMEOUT_MS = 10_000;

let bleManager: BleManager | undefined;

function getManager(): BleManager {
  bleManager ??= new BleManager();
  return bleManager;
}

/** An iPhone that is asked for the first time doesn't know, until the system or the user has answered. */
async function waitForKnownState(): Promise<BleState> {
  const state = await getManager().state();
  if (state !== 'Unknown') {
    return state;
  }
  return new Promise((resolve) => {
    const end = (answer: BleState) => {
      clearTimeout(timer);
      subscription.remove();
      resolve(answer);
    };
    const subscription = getManager().onStateChange(
      (next) => next !== 'Unknown' && end(next),
      true,
    );
    const timer = setTimeout(() => end(state), UNKNOWN_STATE_TIMEOUT_MS);
  });
}

export const ble: BleCentral = {
  state: waitForKnownState,
  onStateChange(handler) {
    const subscription = getManager().onStateChange(handler, false);
    return () => subscription.remove();
  },
  async startScan(allowDuplicates, handler) {
    // Somebody waits before the screen. The usual way of searching listens a tenth of the time.
    const options = { allowDuplicates, scanMode: ScanMode.LowLatency };
    await Promise.all([
      // The package still tells its devices to whoever listened to a search that has failed.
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
      (one): BleCharacteristic => ({
        uuid: one.uuid,
        isReadable: one.isReadable,
        isWritableWithResponse: one.isWritableWithResponse,
        isWritableWithoutResponse: one.isWritableWithoutResponse,
        isNotifiable: one.isNotifiable,
        isIndicatable: one.isIndicatable,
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

function toScannedDevice({ id, name, localName, rssi, serviceData, serviceUUIDs }: ScannedDevice) {
  return { id, name, localName, rssi, serviceData, serviceUUIDs };
}
