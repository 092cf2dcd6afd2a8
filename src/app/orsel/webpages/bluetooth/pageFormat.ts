import type { BleCharacteristic, ScannedDevice } from '@platform/ble.types';
import type { CharacteristicIds } from './BleLink';

// How pages and the app write what is about devices.

export type Params = Readonly<Record<string, unknown>>;

/** A missing one is told like a failure of the phone that has no reason. */
export function requireText(params: Params, name: string): string {
  const text = params[name];
  if (typeof text !== 'string') {
    throw new Error(`The page gave no ${name}`);
  }
  return text;
}

export const characteristicFromParams = (params: Params): CharacteristicIds => ({
  serviceId: requireText(params, 'serviceId'),
  characteristicId: requireText(params, 'characteristicId'),
});

export const toPageDevice = (device: ScannedDevice) => ({
  deviceId: device.id,
  name: device.name || device.localName || '',
  RSSI: device.rssi,
  advertisData: device.serviceData ?? {},
  advertisServiceUUIDs: device.serviceUUIDs ?? [],
  localName: device.localName ?? '',
});

export const toPageCharacteristic = (one: BleCharacteristic) => ({
  uuid: one.uuid,
  properties: {
    read: one.isReadable,
    write: one.isWritableWithResponse,
    writeNoResponse: one.isWritableWithoutResponse,
    notify: one.isNotifiable,
    indicate: one.isIndicatable,
  },
});
