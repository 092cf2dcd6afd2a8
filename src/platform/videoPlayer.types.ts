import type { StyleProp, ViewStyle } from 'react-native';

export interface VideoPlayerProps {
  path: string;
  style?: StyleProp<ViewStyle>;
  onEnd: () => void;
  onError: () => void;
}
