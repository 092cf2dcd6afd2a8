import type { StyleProp, ViewStyle } from 'react-native';

export interface VideoPlayerProps {
  /** A file of the phone. */
  path: string;
  style?: StyleProp<ViewStyle>;
  onEnd: () => void;
  /** It can't be played. */
  onError: () => void;
}
