import { nativeModule } from '../nativeModule';

/** The QR scanner's view. Android. */
export interface CaptureModuleContract {
  startScan(): void;
  stopScan(): void;
}

export const CaptureModule = nativeModule<CaptureModuleContract>('CaptureModule');
