import { nativeModule } from '../nativeModule';

/** Controls the camera of `CaptureView`, the QR scanner on iOS. Android uses `startScanQrView`. */
export interface CaptureModuleContract {
  startScan(): void;
  stopScan(): void;
}

export const CaptureModule = nativeModule<CaptureModuleContract, CaptureModuleEvents>(
  'CaptureModule',
);

/** Sent only by the simulated phone. On a real phone, `CaptureView` calls its prop `onBarCodeRead`. */
interface CaptureModuleEvents {
  onBarCodeRead: ScannedCode;
}

export interface ScannedCode {
  readonly data: { readonly code: string };
}
