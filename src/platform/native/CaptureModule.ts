import { nativeModule } from '../nativeModule';

/** What moves the QR scanner's view, which the app shows on iPhones. */
export interface CaptureModuleContract {
  startScan(): void;
  stopScan(): void;
}

export const CaptureModule = nativeModule<CaptureModuleContract, CaptureModuleEvents>(
  'CaptureModule',
);

/** Raised by the simulated phone; on a real one the view tells its own component. */
interface CaptureModuleEvents {
  onBarCodeRead: ScannedCode;
}

export interface ScannedCode {
  readonly data: { readonly code: string };
}
