/*
 * Fills its parent with a vertical gradient between two blues, which is hidden from screen
 * readers.
 */
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { LinearGradient, Rect, Stop, Svg } from '@platform/svg';
import { StyleSheet } from 'react-native';

export function BlueBackground() {
  // The rectangle finds its gradient by name, so the `id` and the `url(#olderBlue)` must be
  // changed together.
  return (
    <Svg style={[StyleSheet.absoluteFill]} width="100%" height="100%" aria-hidden>
      <LinearGradient id="olderBlue" x1="0" y1="0" x2="0" y2="1">
        <Stop offset="0" stopColor={COLOR.COLOR_707ADA} />
        <Stop offset="1" stopColor={COLOR.COLOR_6EB0FB} />
      </LinearGradient>
      <Rect width="100%" height="100%" fill="url(#olderBlue)" />
    </Svg>
  );
}
