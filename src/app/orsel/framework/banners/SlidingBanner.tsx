import { animationDuration } from '@components/animationDuration';
import { useAnnounceForAccessibility } from '@components/useAnnounceForAccessibility';
import { hasNativeDriver } from '@platform/nativeDriver';
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { Animated, Easing, Pressable, StyleSheet } from 'react-native';

export interface SlidingBannerProps {
  onPress?: () => void;
  onHidden: () => void;
}

const SLIDE_MS = 100;
const DISPLAY_MS = 2000;

interface Content {
  /** Announced by the screen reader, because the banner disappears before it could be found by touch. */
  text: string;
  children: ReactNode;
}

/** Slides down from the top, stays for a while and slides back. */
export function SlidingBanner(props: SlidingBannerProps & Content) {
  const { onPress, onHidden, text, children } = props;
  useAnnounceForAccessibility(text);
  const [height, setHeight] = useState<number>();
  const [progress] = useState(() => new Animated.Value(0));
  const hideTimer = useRef<ReturnType<typeof setTimeout>>(undefined);

  const slide = (toValue: 0 | 1) =>
    Animated.timing(progress, {
      toValue,
      duration: animationDuration(SLIDE_MS),
      easing: Easing.linear,
      useNativeDriver: hasNativeDriver,
    });
  const hideAfter = (milliseconds: number) => {
    clearTimeout(hideTimer.current);
    hideTimer.current = setTimeout(
      () => slide(0).start(({ finished }) => finished && onHidden()),
      milliseconds,
    );
  };

  const isMeasured = height !== undefined;
  // biome-ignore lint/correctness/useExhaustiveDependencies: the entrance animation runs only once.
  useEffect(() => {
    if (isMeasured) {
      slide(1).start();
      hideAfter(SLIDE_MS + DISPLAY_MS);
    }
  }, [isMeasured]);

  const press = () => {
    onPress?.();
    // Slides back in if the exit animation has already started.
    slide(1).start();
    hideAfter(DISPLAY_MS);
  };
  const translateY = progress.interpolate({ inputRange: [0, 1], outputRange: [-(height ?? 0), 0] });
  return (
    <Animated.View
      role="status"
      onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
      style={[styles.banner, !isMeasured && styles.hidden, { transform: [{ translateY }] }]}
    >
      <Pressable accessible={onPress !== undefined} disabled={!onPress} onPress={press}>
        {children}
      </Pressable>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  banner: { position: 'absolute', top: 0, left: 0, right: 0 },
  hidden: { opacity: 0 },
});
