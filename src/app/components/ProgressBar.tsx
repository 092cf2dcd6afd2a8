/*
 * Draws a thin horizontal bar, filled in proportion to the work done, and gives screen readers the
 * same rounded percentage.
 */
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { StyleSheet, View } from 'react-native';

/** `done` ranges from 0 to 1. `label` is for screen readers. */
export function ProgressBar({ label, done }: { label: string; done: number }) {
  // Clamping comes before scaling, so the fill never leaves the track: 1.2 gives 100, -0.5 gives
  // 0, and 0.456 gives 46.
  const percent = Math.round(Math.min(Math.max(done, 0), 1) * 100);
  return (
    <View
      accessible
      role="progressbar"
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={percent}
      style={styles.track}
    >
      <View style={[styles.done, { width: `${percent}%` }]} />
    </View>
  );
}

const styles = StyleSheet.create({
  track: { height: 6, borderRadius: 3, overflow: 'hidden', backgroundColor: COLOR.COLOR_E7E9F1 },
  done: { height: 6, borderRadius: 3, backgroundColor: COLOR.COLOR_2550F7 },
});
