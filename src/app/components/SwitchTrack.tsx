import { COLOR } from '@orsel/foundation/constants/COLOR';
import { useNativeDriver } from '@platform/nativeDriver';
import { useEffect, useState } from 'react';
import { ActivityIndicator, Animated, StyleSheet, View } from 'react-native';
import { animationDuration } from './animationDuration';

interface SwitchTrackProps {
  value: boolean;
  disabled?: boolean;
  /** Turns on the thumb while the device has not confirmed `value` yet. */
  pending?: boolean;
}

const TRAVEL = 20;

/** What a switch looks like; whatever it lies in takes the touches. */
export function SwitchTrack({ value, disabled, pending }: SwitchTrackProps) {
  const [position] = useState(() => new Animated.Value(value ? TRAVEL : 0));
  useEffect(() => {
    const toValue = value ? TRAVEL : 0;
    Animated.timing(position, {
      toValue,
      duration: animationDuration(140),
      useNativeDriver,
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
