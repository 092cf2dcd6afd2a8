import type { ReactNode } from 'react';
import { Animated, Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';

interface BackdropProps {
  /** Read out when it appears. */
  label?: string;
  /** How much of what lies below is hidden, from 0 to 1. */
  dim?: number;
  appearance: Animated.Value;
  /** A touch beside the content; without it such a touch does nothing. */
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** Dims the whole screen for what lies on it, and takes every touch beside that. */
export function Backdrop(props: BackdropProps) {
  const { label, dim = 0.3, appearance, onPress, style, children } = props;
  const look = { backgroundColor: `rgba(0, 0, 0, ${dim})`, opacity: appearance };
  return (
    <Animated.View
      role="dialog"
      aria-modal
      aria-label={label}
      style={[StyleSheet.absoluteFill, style, look]}
    >
      {onPress && <Pressable aria-hidden style={StyleSheet.absoluteFill} onPress={onPress} />}
      {children}
    </Animated.View>
  );
}
