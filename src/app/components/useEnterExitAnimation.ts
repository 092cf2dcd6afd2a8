import { hasNativeDriver } from '@platform/nativeDriver';
import { useContext, useEffect, useState } from 'react';
import { Animated, Easing } from 'react-native';
import { animationDuration } from './animationDuration';
import { IsExiting } from './IsExiting';

/** Animates from 0 to 1 on mount, and back to 0 while `IsExiting` is true. Times are in milliseconds. */
export function useEnterExitAnimation(duration = 160, delay = 0): Animated.Value {
  const [progress] = useState(() => new Animated.Value(duration === 0 ? 1 : 0));
  const isExiting = useContext(IsExiting);
  useEffect(() => {
    const animation = Animated.timing(progress, {
      toValue: isExiting ? 0 : 1,
      duration: animationDuration(duration),
      delay: isExiting ? 0 : delay,
      easing: Easing.out(Easing.cubic),
      useNativeDriver: hasNativeDriver,
    });
    animation.start();
    return () => animation.stop();
  }, [progress, duration, delay, isExiting]);
  return progress;
}
