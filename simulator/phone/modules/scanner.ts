import type { SystemModuleContract } from '@platform/native/SystemModule';
import { nativeModule } from '../PhoneModule';
import { scanner } from '../Scanner';

export const scanPage = nativeModule<SystemModuleContract>('SystemModule', (world) => ({
  startScanQrView: (prompt) => scanner(world).open(prompt),
}));
