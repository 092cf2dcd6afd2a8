import type { ScannedDevice } from '@platform/ble.types';
import { location } from '@simulator/phone/location';
import { facility, reactModule } from '../NativeModuleMock';

/** Since this API level, apps can scan for devices while location services are off. */
const ANDROID_12 = 31;
const locationIsOff = { errorCode: 601, reason: 'Location services are disabled' };

/**
 * Mocks react-native-ble-plx (android/…/BlePlxModule.java). If scanning is impossible, `startDeviceScan`
 * still succeeds, and the app receives an error event.
 */
export const bluetooth = reactModule('BlePlx', (phone) => {
  const { os, world, emit } = phone;
  const central = facility(phone, 'BleCentral');
  const emitScanEvent = (error: object | null, device: ScannedDevice | null) =>
    emit('ScanEvent', [error && JSON.stringify(error), device]);
  central.addListener('found', (device) => emitScanEvent(null, device));
  central.addListener('scanFailed', (error) => emitScanEvent(error, null));
  central.addListener('state', (state) => emit('StateChangeEvent', state));
  return {
    ScanEvent: 'ScanEvent',
    StateChangeEvent: 'StateChangeEvent',
    state: () => central.state(),
    async startDeviceScan(_services: string[] | null, options: { allowDuplicates?: boolean }) {
      if (os === 'android' && world.phone.properties.apiLevel < ANDROID_12 && !location(world).on) {
        setImmediate(() => emitScanEvent(locationIsOff, null));
      } else {
        await central.startScan(options.allowDuplicates ?? false);
      }
    },
    stopDeviceScan: () => central.stopScan(),
    async connectToDevice(id: string) {
      await central.connect(id);
      return { id };
    },
    async cancelDeviceConnection(id: string) {
      await central.disconnect(id);
      return { id };
    },
  };
});
