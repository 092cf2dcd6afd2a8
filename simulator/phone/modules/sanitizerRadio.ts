import type { BleModuleContract } from '@platform/native/BleModule';
import { bluetooth } from '../Bluetooth';
import { nativeModule } from '../PhoneModule';
import { sanitizerRadio as radio } from '../SanitizerRadio';

export const sanitizerRadio = nativeModule<BleModuleContract>('BleModule', (world) => ({
  initBle: () => undefined,
  getBleStatus: () => radio(world).state,
  openBle: () => bluetooth(world).switchOn(),
  // With an address, the timeout is the second argument. Otherwise, it is part of the filter.
  scanDevices: (...[filter, timeout]) =>
    'macAddress' in filter
      ? radio(world).startScan(filter.macAddress, timeout ?? 0)
      : radio(world).startScan(undefined, filter.timeout),
  stopSearch: () => radio(world).stopScan(),
  connectDevice: (mac) => radio(world).connect(mac),
  disConnected: () => radio(world).disconnect(),
  sendData: (frame) => radio(world).send(Buffer.from(frame)),
}));
