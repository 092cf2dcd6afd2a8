import { useEffect } from 'react';
import { View } from 'react-native';
import { CaptureModule } from './native/CaptureModule';
import type { ScannerViewProps } from './scannerView.types';

/** The page around the simulated phone shows what there is to see. */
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
