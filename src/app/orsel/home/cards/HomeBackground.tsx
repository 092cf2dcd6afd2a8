import { getStatusBarHeight } from '@orsel/foundation/screen/ScreenUtils';
import { LinearGradient, Rect, Stop, Svg } from '@platform/svg';
import { StyleSheet, useWindowDimensions, View } from 'react-native';

const TOP = [42, 72, 200] as const;
const GREETING = [74, 107, 230] as const;
/** How far down the window that is. */
const GREETING_PLACE = 0.14;

const colorOf = (channels: readonly number[]) => `rgb(${channels.map(Math.round).join(', ')})`;

/** Like the sky in the evening: the status bar and the greeting are light and need a dark ground. */
export function HomeBackground() {
  return (
    <Svg style={[StyleSheet.absoluteFill]} width="100%" height="100%" aria-hidden>
      <LinearGradient id="sky" x1="0" y1="0" x2="0" y2="1">
        <Stop offset="0" stopColor={colorOf(TOP)} />
        <Stop offset={GREETING_PLACE} stopColor={colorOf(GREETING)} />
        <Stop offset="0.4" stopColor="#C3CFF8" />
        <Stop offset="0.65" stopColor="#F0F3FC" />
      </LinearGradient>
      <Rect width="100%" height="100%" fill="url(#sky)" />
    </Svg>
  );
}

/** Lies below the status bar, so that the cards that are scrolled away go up into the sky. */
export function StatusBarFade() {
  const share = getStatusBarHeight() / (useWindowDimensions().height * GREETING_PLACE);
  const sky = colorOf(TOP.map((top, channel) => top + ((GREETING[channel] ?? top) - top) * share));
  return (
    <View aria-hidden style={styles.haze}>
      <Svg width="100%" height="100%">
        <LinearGradient id="haze" x1="0" y1="0" x2="0" y2="1">
          <Stop offset="0" stopColor={sky} />
          <Stop offset="1" stopColor={sky} stopOpacity="0" />
        </LinearGradient>
        <Rect width="100%" height="100%" fill="url(#haze)" />
      </Svg>
    </View>
  );
}

const styles = StyleSheet.create({
  haze: { position: 'absolute', top: 0, left: 0, right: 0, height: 24, pointerEvents: 'none' },
});
