import type { BleModuleContract } from '@platform/native/BleModule';
import { bluetooth } from '../Bluetooth';
import { nativeModule } from '../PhoneModule';
import { sanitizerRadio as radio } from '../SanitizerRadio';

export const sanitizerRadio = nativeModule<BleModuleContract>('BleModule', (world) => ({
  initBle: () => undefined,
  getBleStatus: () => radio(world).state,
  openBle() {
    bluetooth(world).on = true;
    return true;
  },
  scanDevices: (...[filter]) =>
    radio(world).search('macAddress' in filter ? filter.macAddress : undefined),
  stopSearch: () => radio(world).stopSearch(),
  connectDevice: (mac) => radio(world).connect(mac),
  disConnected: () => radio(world).disconnect(),
  sendData: (frame) => radio(world).send(Buffer.from(frame)),
}));
