import { StyleSheet } from 'react-native';
import Svg, { LinearGradient, Rect, Stop } from 'react-native-svg';

/** Like the sky in the evening: the status bar and the greeting are light and need a dark ground. */
export function HomeBackground() {
  return (
    <Svg style={[StyleSheet.absoluteFill]} width="100%" height="100%" aria-hidden>
      <LinearGradient id="sky" x1="0" y1="0" x2="0" y2="1">
        <Stop offset="0" stopColor="#2A48C8" />
        <Stop offset="0.14" stopColor="#4A6BE6" />
        <Stop offset="0.4" stopColor="#C3CFF8" />
        <Stop offset="0.65" stopColor="#F0F3FC" />
      </LinearGradient>
      <Rect width="100%" height="100%" fill="url(#sky)" />
    </Svg>
  );
}
