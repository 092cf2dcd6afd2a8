import { useEffect } from 'react';
import { type NativeSyntheticEvent, requireNativeComponent, type ViewProps } from 'react-native';
import { CaptureModule, type ScannedCode } from './native/CaptureModule';
import type { ScannerViewProps } from './scannerView.types';

interface CaptureViewProps extends ViewProps {
  onBarCodeRead: (event: NativeSyntheticEvent<ScannedCode>) => void;
}

/** Implemented in the native part of the iOS app. Android scans with `startScanQrView` instead. */
const CaptureView = requireNativeComponent<CaptureViewProps>('CaptureView');

export function ScannerView({ onRead, style }: ScannerViewProps) {
  useEffect(() => {
    CaptureModule.startScan();
    return () => CaptureModule.stopScan();
  }, []);
  return (
    <CaptureView style={style} onBarCodeRead={({ nativeEvent }) => onRead(nativeEvent.data.code)} />
  );
}
