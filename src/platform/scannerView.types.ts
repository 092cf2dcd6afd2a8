import type { StyleProp, ViewStyle } from 'react-native';

/** Shows the camera image and scans QR codes while it is mounted. */
export interface ScannerViewProps {
  onRead: (text: string) => void;
  style?: StyleProp<ViewStyle>;
}
