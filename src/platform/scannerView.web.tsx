import { useEffect } from 'react';
import { View } from 'react-native';
import { CaptureModule } from './native/CaptureModule';
import type { ScannerViewProps } from './scannerView.types';

/** Stays empty: the page around the simulated phone offers the codes to scan. */
export function ScannerView({ onRead, style }: ScannerViewProps) {
  useEffect(() => {
    const stopListening = CaptureModule.addListener('onBarCodeRead', ({ data }) =>
      onRead(data.code),
    );
    CaptureModule.startScan();
    return () => {
      stopListening();
      CaptureModule.stopScan();
    };
  }, [onRead]);
  return <View style={style} />;
}
