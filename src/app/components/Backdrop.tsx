import { type ReactNode, useEffect, useState } from 'react';
import { Animated, Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { countDialog } from './openDialogs';
import { useKeyboardHeight } from './useKeyboardHeight';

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

/**
 * Milliseconds in which a double tap brings its second one. It is meant for what has opened the
 * dialog, and must neither close nor answer it.
 */
const DOUBLE_TAP = 300;

/**
 * Dims the whole screen for what lies on it, and takes every touch beside that. The phone's keyboard pushes
 * the content up.
 */
export function Backdrop(props: BackdropProps) {
  const { label, dim = 0.3, appearance, onPress, style, children } = props;
  const [isReady, setReady] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setReady(true), DOUBLE_TAP);
    return () => clearTimeout(timer);
  }, []);
  useEffect(countDialog, []);
  const keyboard = useKeyboardHeight();
  const look = { backgroundColor: `rgba(0, 0, 0, ${dim})`, opacity: appearance };
  return (
    <Animated.View
      role="dialog"
      aria-modal
      aria-label={label}
      style={[
        StyleSheet.absoluteFill,
        !isReady && styles.unready,
        style,
        keyboard > 0 && { paddingBottom: keyboard },
        look,
      ]}
    >
      {onPress && <Pressable aria-hidden style={StyleSheet.absoluteFill} onPress={onPress} />}
      {children}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  // Takes the touches, and gives none to what lies on it.
  unready: { pointerEvents: 'box-only' },
});
