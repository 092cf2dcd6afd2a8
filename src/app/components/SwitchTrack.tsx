/*
 * Draws the track and thumb of a switch and slides the thumb whenever `value` changes. The color
 * of the track changes at once, while the thumb is animated.
 */
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { hasNativeDriver } from '@platform/nativeDriver';
import { useEffect, useState } from 'react';
import { ActivityIndicator, Animated, StyleSheet, View } from 'react-native';
import { animationDuration } from './animationDuration';

interface SwitchTrackProps {
  value: boolean;
  disabled?: boolean;
  pending?: boolean;
}

/**
 * Inner width of the track less the thumb: 48 - 2 * 2 - 24 = 20. Adjust it together with those
 * sizes.
 */
const THUMB_TRAVEL = 20;

/** The visual part of a switch. The parent handles touches. */
export function SwitchTrack({ value, disabled, pending }: SwitchTrackProps) {
  // Created once, already at the end that matches `value`, so a switch that starts out on doesn't
  // slide when it appears.
  const [position] = useState(() => new Animated.Value(value ? THUMB_TRAVEL : 0));
  useEffect(() => {
    const toValue = value ? THUMB_TRAVEL : 0;
    Animated.timing(position, {
      toValue,
      duration: animationDuration(140),
      useNativeDriver: hasNativeDriver,
    }).start();
  }, [position, value]);

  return (
    <View style={[styles.track, value && styles.on, disabled && styles.disabled]}>
      <Animated.View style={[styles.thumb, { transform: [{ translateX: position }] }]}>
        {pending && <ActivityIndicator size={16} color={COLOR.COLOR_2550F7} />}
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  track: {
    width: 48,
    height: 28,
    borderRadius: 14,
    padding: 2,
    backgroundColor: COLOR.COLOR_929292,
  },
  on: { backgroundColor: COLOR.COLOR_2550F7 },
  disabled: { opacity: 0.4 },
  thumb: {
    width: 24,
    height: 24,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: COLOR.COLOR_WHITE,
  },
});
