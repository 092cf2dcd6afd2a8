/*
 * Translates the parameters of Bluetooth requests into the app's types, and devices and
 * characteristics into the field names that the pages read. Nothing here keeps state.
 */
import type { BleCharacteristic, ScannedDevice } from '@platform/ble.types';
import type { CharacteristicIds } from './BleLink';

// Converts between the format of the pages and that of the app.

export type Params = Readonly<Record<string, unknown>>;

/**
 * An empty string passes, since only the type is checked. The error names the missing parameter.
 */
export function requireText(params: Params, name: string): string {
  const text = params[name];
  if (typeof text !== 'string') {
    throw new Error(`The page sent no ${name}`);
  }
  return text;
}

export const characteristicFromParams = (params: Params): CharacteristicIds => ({
  serviceId: requireText(params, 'serviceId'),
  characteristicId: requireText(params, 'characteristicId'),
});

/**
 * `||` skips an empty `name` as well as a missing one: with the name '' and the local name 'Lock',
 * the page gets 'Lock'. Missing service data becomes an empty object, missing UUIDs an empty list.
 */
export const toPageDevice = (device: ScannedDevice) => ({
  deviceId: device.id,
  name: device.name || device.localName || '',
  RSSI: device.rssi,
  advertisData: device.serviceData ?? {},
  advertisServiceUUIDs: device.serviceUUIDs ?? [],
  localName: device.localName ?? '',
});

export const toPageCharacteristic = (characteristic: BleCharacteristic) => ({
  uuid: characteristic.uuid,
  properties: {
    read: characteristic.isReadable,
    write: characteristic.isWritableWithResponse,
    writeNoResponse: characteristic.isWritableWithoutResponse,
    notify: characteristic.isNotifiable,
    indicate: characteristic.isIndicatable,
  },
});
