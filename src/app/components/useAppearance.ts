import { useNativeDriver } from '@platform/nativeDriver';
import { useEffect, useState } from 'react';
import { Animated, Easing } from 'react-native';

/** Runs from 0 to 1 while something comes into view. */
export function useAppearance(duration = 160): Animated.Value {
  const [appearance] = useState(() => new Animated.Value(0));
  useEffect(() => {
    const easing = Easing.out(Easing.cubic);
    Animated.timing(appearance, { toValue: 1, duration, easing, useNativeDriver }).start();
  }, [appearance, duration]);
  return appearance;
}
