import { BleManager, ScanMode } from 'react-native-ble-plx';
import type {
  BleCentral,
  BleCharacteristic,
  BleService,
  BleState,
  ScannedDevice,
} from './ble.types';

/** In ms. */
const longestUnknown = 10_000;

let started: BleManager | undefined;

function manager(): BleManager {
  started ??= new BleManager();
  return started;
}

/** An iPhone that is asked for the first time doesn't know, until the system or the user has answered. */
async function knownState(): Promise<BleState> {
  const state = await manager().state();
  if (state !== 'Unknown') {
    return state;
  }
  return new Promise((resolve) => {
    const end = (answer: BleState) => {
      clearTimeout(timer);
      subscription.remove();
      resolve(answer);
    };
    const subscription = manager().onStateChange((next) => next !== 'Unknown' && end(next), true);
    const timer = setTimeout(() => end(state), longestUnknown);
  });
}

export const ble: BleCentral = {
  state: knownState,
  onStateChange(handler) {
    const subscription = manager().onStateChange(handler, false);
    return () => subscription.remove();
  },
  async startScan(allowDuplicates, handler) {
    // Somebody waits before the screen. The usual way of searching listens a tenth of the time.
    const options = { allowDuplicates, scanMode: ScanMode.LowLatency };
    await Promise.all([
      // The package still tells its devices to whoever listened to a search that has failed.
      manager().stopDeviceScan(),
      manager().startDeviceScan(null, options, (error, device) =>
        handler(error, device && scanned(device)),
      ),
    ]);
  },
  stopScan: () => manager().stopDeviceScan(),
  async connect(deviceId) {
    await manager().connectToDevice(deviceId, { autoConnect: false });
  },
  async disconnect(deviceId) {
    await manager().cancelDeviceConnection(deviceId);
  },
  onDisconnected(deviceId, handler) {
    const subscription = manager().onDeviceDisconnected(deviceId, handler);
    return () => subscription.remove();
  },
  async discover(deviceId) {
    await manager().discoverAllServicesAndCharacteristicsForDevice(deviceId);
    const services = await manager().servicesForDevice(deviceId);
    return services.map(({ uuid, isPrimary }): BleService => ({ uuid, isPrimary }));
  },
  async characteristics(deviceId, service) {
    const found = await manager().characteristicsForDevice(deviceId, service);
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
      ? manager().writeCharacteristicWithResponseForDevice(deviceId, service, characteristic, value)
      : manager().writeCharacteristicWithoutResponseForDevice(
          deviceId,
          service,
          characteristic,
          value,
        ));
  },
  monitor({ deviceId, service, characteristic }, handler) {
    const subscription = manager().monitorCharacteristicForDevice(
      deviceId,
      service,
      characteristic,
      (error, changed) => handler(error, changed?.value ?? null),
    );
    return () => subscription.remove();
  },
};

function scanned({ id, name, localName, rssi, serviceData, serviceUUIDs }: ScannedDevice) {
  return { id, name, localName, rssi, serviceData, serviceUUIDs };
}
