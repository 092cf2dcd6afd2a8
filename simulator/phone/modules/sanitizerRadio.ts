import type { BleModuleContract } from '@platform/native/BleModule';
import { bluetooth } from '../Bluetooth';
import { nativeModule } from '../PhoneModule';
import { sanitizerRadio } from '../SanitizerRadio';

export const sanitizerModule = nativeModule<BleModuleContract>('BleModule', (world) => ({
  initBle: () => undefined,
  getBleStatus: () => sanitizerRadio(world).state,
  openBle: () => bluetooth(world).switchOn(),
  // With an address, the timeout is the second argument. Otherwise, it is part of the filter.
  scanDevices: (...[filter, timeout]) =>
    'macAddress' in filter
      ? sanitizerRadio(world).startScan(filter.macAddress, timeout ?? 0)
      : sanitizerRadio(world).startScan(undefined, filter.timeout),
  stopSearch: () => sanitizerRadio(world).stopScan(),
  connectDevice: (mac) => sanitizerRadio(world).connect(mac),
  disConnected: () => sanitizerRadio(world).disconnect(),
  sendData: (frame) => sanitizerRadio(world).send(Buffer.from(frame)),
}));
