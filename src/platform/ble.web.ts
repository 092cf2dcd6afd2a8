/*
 * Implements `BleCentral` on the simulated phone, whose events go to all listeners. Scan listeners
 * are therefore replaced on each scan, and connection and value events are filtered by device.
 * Most calls go through `withErrorCode`, so that their rejections match `BleFailure`.
 */
import type { BleCentral } from './ble.types';
import { simulatedFacility } from './simulated/facilities';

const phone = simulatedFacility('BleCentral');

let stopListening = () => {};

export const ble: BleCentral = {
  state: () => phone.state(),
  onStateChange: (handler) => phone.addListener('state', handler),
  async startScan(allowDuplicates, handler) {
    stopListening();
    // Subscribes before the scan starts, so that no early device or failure is missed.
    const subscriptions = [
      phone.addListener('found', (device) => handler(null, device)),
      phone.addListener('scanFailed', (failure) => handler(failure, null)),
    ];
    stopListening = () => {
      // `splice(0)` empties the list, so a second call, such as `stopScan` followed by
      // `startScan`, does nothing.
      for (const unsubscribe of subscriptions.splice(0)) {
        unsubscribe();
      }
    };
    await withErrorCode(phone.startScan(allowDuplicates));
  },
  async stopScan() {
    stopListening();
    await phone.stopScan();
  },
  connect: (deviceId) => withErrorCode(phone.connect(deviceId)),
  disconnect: (deviceId) => withErrorCode(phone.disconnect(deviceId)),
  onDisconnected: (deviceId, handler) =>
    phone.addListener('disconnected', (id) => {
      if (id === deviceId) {
        handler(null);
      }
    }),
  discover: (deviceId) => withErrorCode(phone.discover(deviceId)),
  characteristics: (deviceId, service) => withErrorCode(phone.characteristics(deviceId, service)),
  write: (target, value, withResponse) => withErrorCode(phone.write(target, value, withResponse)),
  monitor(target, handler) {
    const unsubscribe = phone.addListener('value', ({ deviceId, characteristic, value }) => {
      if (deviceId === target.deviceId && characteristic === target.characteristic) {
        handler(null, value);
      }
    });
    // `monitor` returns before notifications are enabled, so a failure can only reach the caller
    // through the handler.
    phone.setNotificationsEnabled(target, true).catch((error) => handler(error, null));
    return () => {
      unsubscribe();
      phone.setNotificationsEnabled(target, false);
    };
  },
};

/** Adds the error code as the number `errorCode`. The simulated phone sends it as a string, `code`. */
const withErrorCode = <Result>(call: Promise<Result>): Promise<Result> =>
  call.catch((error: Error & { code?: string }) => {
    // A code of '7' becomes the number 7. Errors without a code are rethrown unchanged.
    throw error.code ? Object.assign(error, { errorCode: Number(error.code) }) : error;
  });
