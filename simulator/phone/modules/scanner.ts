import type { CaptureModuleContract } from '@platform/native/CaptureModule';
import type { SystemModuleContract } from '@platform/native/SystemModule';
import { nativeModule } from '../PhoneModule';
import { scanner } from '../Scanner';

export const scanPage = nativeModule<SystemModuleContract>('SystemModule', (world) => ({
  startScanQrView: (prompt) =>
    new Promise((resolve) => {
      scanner(world).open({ prompt, onScanned: resolve });
    }),
}));

export const scanView = nativeModule<CaptureModuleContract>('CaptureModule', (world) => ({
  startScan: () =>
    scanner(world).open({
      onScanned: (code) => world.phone.emit('CaptureModule', 'onBarCodeRead', { data: { code } }),
    }),
  stopScan: () => scanner(world).close(),
}));
