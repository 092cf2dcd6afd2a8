/*
 * Draws a thin line at the bottom edge of its container that shrinks evenly towards its left end
 * until the time is up.
 */
import { hasNativeDriver } from '@platform/nativeDriver';
import { useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet } from 'react-native';

interface CountdownBarProps {
  /** Later changes have no effect. */
  seconds: number;
  color: string;
}

export function CountdownBar({ seconds, color }: CountdownBarProps) {
  // The dialog passes a new number each second. Keeping the first one, for example 5 * 1000 = 5000
  // ms, leaves `duration` unchanged, so the effect doesn't start the animation again.
  const [duration] = useState(seconds * 1000);
  const [remaining] = useState(() => new Animated.Value(1));
  useEffect(() => {
    Animated.timing(remaining, {
      toValue: 0,
      duration,
      easing: Easing.linear,
      useNativeDriver: hasNativeDriver,
    }).start();
  }, [remaining, duration]);
  return (
    <Animated.View
      style={[styles.line, { backgroundColor: color, transform: [{ scaleX: remaining }] }]}
    />
  );
}

const styles = StyleSheet.create({
  line: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    height: 4,
    transformOrigin: 'left',
  },
});
