import { useNativeDriver } from '@platform/nativeDriver';
import { useContext, useEffect, useState } from 'react';
import { Animated, Easing } from 'react-native';
import { durationOf } from './animationDuration';
import { Leaving } from './IsExiting';

/**
 * Runs from 0 to 1 while something comes into view, after a `delay`, and back while a pop-up goes. Both
 * times are in milliseconds.
 */
export function useAppearance(duration = 160, delay = 0): Animated.Value {
  const [appearance] = useState(() => new Animated.Value(duration === 0 ? 1 : 0));
  const isLeaving = useContext(Leaving);
  useEffect(() => {
    const way = Animated.timing(appearance, {
      toValue: isLeaving ? 0 : 1,
      duration: durationOf(duration),
      delay: isLeaving ? 0 : delay,
      easing: Easing.out(Easing.cubic),
      useNativeDriver,
    });
    way.start();
    return () => way.stop();
  }, [appearance, duration, delay, isLeaving]);
  return appearance;
}
