import { BleManager } from 'react-native-ble-plx';
import type { BleCentral, BleCharacteristic, BleService, ScannedDevice } from './ble.types';

let started: BleManager | undefined;

function manager(): BleManager {
  started ??= new BleManager();
  return started;
}

export const ble: BleCentral = {
  state: () => manager().state(),
  onStateChange(handler) {
    const subscription = manager().onStateChange(handler, false);
    return () => subscription.remove();
  },
  startScan: (allowDuplicates, handler) =>
    manager().startDeviceScan(null, { allowDuplicates }, (error, device) =>
      handler(error, device && scanned(device)),
    ),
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
