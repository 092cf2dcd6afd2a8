import type { StyleProp, ViewStyle } from 'react-native';

/** Shows what the camera sees, and looks for a QR code in it for as long as it is there. */
export interface ScannerViewProps {
  onRead: (text: string) => void;
  style?: StyleProp<ViewStyle>;
}
