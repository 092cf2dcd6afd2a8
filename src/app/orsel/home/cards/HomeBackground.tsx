import { getStatusBarHeight } from '@orsel/foundation/screen/ScreenUtils';
import { LinearGradient, Rect, Stop, Svg } from '@platform/svg';
import { StyleSheet, useWindowDimensions, View } from 'react-native';

const TOP_RGB = [42, 72, 200] as const;
const GREETING_RGB = [74, 107, 230] as const;
/** Gradient offset of the color behind the greeting. */
const GREETING_OFFSET = 0.14;

const colorOf = (channels: readonly number[]) => `rgb(${channels.map(Math.round).join(', ')})`;

/** Dark at the top, because the status bar and the greeting are white. */
export function HomeBackground() {
  return (
    <Svg style={[StyleSheet.absoluteFill]} width="100%" height="100%" aria-hidden>
      <LinearGradient id="sky" x1="0" y1="0" x2="0" y2="1">
        <Stop offset="0" stopColor={colorOf(TOP_RGB)} />
        <Stop offset={GREETING_OFFSET} stopColor={colorOf(GREETING_RGB)} />
        <Stop offset="0.4" stopColor="#C3CFF8" />
        <Stop offset="0.65" stopColor="#F0F3FC" />
      </LinearGradient>
      <Rect width="100%" height="100%" fill="url(#sky)" />
    </Svg>
  );
}

/** Covers the upper edge of the device list, below the status bar, so that cards fade out as they scroll. */
export function StatusBarFade() {
  // The fade starts with the background's color at the lower edge of the status bar.
  const ratio = getStatusBarHeight() / (useWindowDimensions().height * GREETING_OFFSET);
  const color = colorOf(
    TOP_RGB.map((top, channel) => top + ((GREETING_RGB[channel] ?? top) - top) * ratio),
  );
  return (
    <View aria-hidden style={styles.fade}>
      <Svg width="100%" height="100%">
        <LinearGradient id="haze" x1="0" y1="0" x2="0" y2="1">
          <Stop offset="0" stopColor={color} />
          <Stop offset="1" stopColor={color} stopOpacity="0" />
        </LinearGradient>
        <Rect width="100%" height="100%" fill="url(#haze)" />
      </Svg>
    </View>
  );
}

const styles = StyleSheet.create({
  fade: { position: 'absolute', top: 0, left: 0, right: 0, height: 24, pointerEvents: 'none' },
});
