import { type ReactNode, useEffect } from 'react';
import { Animated, Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { registerOpenDialog } from './openDialogs';
import { useAnnounceForAccessibility } from './useAnnounceForAccessibility';
import { useCanTap } from './useCanTap';
import { useKeyboardHeight } from './useKeyboardHeight';

interface BackdropProps {
  /** Read out when it appears. */
  label?: string;
  /** Read out after that. */
  details?: string;
  /** How much of what lies below is hidden, from 0 to 1. */
  dim?: number;
  opacity: Animated.Value;
  /** A touch beside the content; without it such a touch does nothing. */
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/**
 * Dims the whole screen for what lies on it, and takes every touch beside that. The phone's keyboard pushes
 * the content up.
 */
export function Backdrop(props: BackdropProps) {
  const { label, details, dim = 0.3, opacity, onPress, style, children } = props;
  const canTap = useCanTap();
  useEffect(registerOpenDialog, []);
  const words = [label, details].filter(Boolean).join('. ');
  // A countdown begun anew with each second would never be heard to its end.
  useAnnounceForAccessibility(words, words.replace(/\d+/g, '0'));
  const keyboard = useKeyboardHeight();
  const look = {
    backgroundColor: `rgba(0, 0, 0, ${dim})`,
    opacity,
    paddingBottom: keyboard,
  };
  return (
    <Animated.View
      role="dialog"
      aria-modal
      aria-label={label}
      // VoiceOver's gesture for leaving; Android has its back key.
      onAccessibilityEscape={onPress}
      style={[StyleSheet.absoluteFill, !canTap && styles.unsettled, style, look]}
    >
      {onPress && <Pressable aria-hidden style={StyleSheet.absoluteFill} onPress={onPress} />}
      {children}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  // Takes the touches, and gives none to what lies on it.
  unsettled: { pointerEvents: 'box-only' },
});
