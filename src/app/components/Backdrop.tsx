import { type ReactNode, useEffect } from 'react';
import { Animated, Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { registerOpenDialog } from './openDialogs';
import { useAnnounceForAccessibility } from './useAnnounceForAccessibility';
import { useCanTap } from './useCanTap';
import { useKeyboardHeight } from './useKeyboardHeight';

interface BackdropProps {
  /** Announced by the screen reader on opening. */
  label?: string;
  /** Announced after `label`. */
  details?: string;
  /** Opacity of the black overlay, from 0 to 1. */
  dim?: number;
  /** Fades the whole popup in and out, from 0 to 1. */
  opacity: Animated.Value;
  /** Called for taps outside the content. */
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** Dims the screen behind a popup and blocks all touches there. */
export function Backdrop(props: BackdropProps) {
  const { label, details, dim = 0.3, opacity, onPress, style, children } = props;
  // The second tap of a double tap must not hit a popup that the first tap has opened.
  const canTap = useCanTap();
  useEffect(registerOpenDialog, []);
  const announcement = [label, details].filter(Boolean).join('. ');
  // Ignores changes of digits, so that a countdown isn't announced every second.
  useAnnounceForAccessibility(announcement, announcement.replace(/\d+/g, '0'));
  const keyboardHeight = useKeyboardHeight();
  const overlayStyle = {
    backgroundColor: `rgba(0, 0, 0, ${dim})`,
    opacity,
    paddingBottom: keyboardHeight,
  };
  return (
    <Animated.View
      role="dialog"
      aria-modal
      aria-label={label}
      onAccessibilityEscape={onPress}
      style={[StyleSheet.absoluteFill, !canTap && styles.blocked, style, overlayStyle]}
    >
      {onPress && <Pressable aria-hidden style={StyleSheet.absoluteFill} onPress={onPress} />}
      {children}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  blocked: { pointerEvents: 'box-only' },
});
