import type { StyleProp, ViewStyle } from 'react-native';

export interface VideoPlayerProps {
  /** A file on the phone. */
  path: string;
  style?: StyleProp<ViewStyle>;
  onEnd: () => void;
  /** Called when the video can't be played. */
  onError: () => void;
}
