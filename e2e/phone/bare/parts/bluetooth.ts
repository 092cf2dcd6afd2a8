import type { ScannedDevice } from '@platform/ble.types';
import { location } from '@simulator/phone/location';
import { facility, reactModule } from '../NativeModuleMock';

/** From here on a search has nothing to do with where the phone is. */
const ANDROID_12 = 31;
const locationIsOff = { errorCode: 601, reason: 'Location services are disabled' };

/**
 * react-native-ble-plx: android/…/BlePlxModule.java. A search that can't go on has long been answered with
 * success; its failure comes as if it were a device.
 */
export const bluetooth = reactModule('BlePlx', (phone) => {
  const { os, world, emit } = phone;
  const central = facility(phone, 'BleCentral');
  const tell = (failure: object | null, device: ScannedDevice | null) =>
    emit('ScanEvent', [failure && JSON.stringify(failure), device]);
  central.addListener('found', (device) => tell(null, device));
  central.addListener('scanFailed', (failure) => tell(failure, null));
  central.addListener('state', (state) => emit('StateChangeEvent', state));
  return {
    ScanEvent: 'ScanEvent',
    StateChangeEvent: 'StateChangeEvent',
    state: () => central.state(),
    async startDeviceScan(_services: string[] | null, options: { allowDuplicates?: boolean }) {
      if (os === 'android' && world.phone.facts.apiLevel < ANDROID_12 && !location(world).on) {
        setImmediate(() => tell(locationIsOff, null));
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
