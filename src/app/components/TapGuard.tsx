import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useCanTap } from './useCanTap';

interface TapGuardProps {
  /** Identifies the content. Taps are ignored for `TAP_GUARD_MS` after it changes. */
  resetKey: unknown;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** Prevents a double tap from hitting a button that has just replaced another one. */
export function TapGuard({ resetKey, style, children }: TapGuardProps) {
  const canTap = useCanTap(resetKey);
  return (
    <View
      // Otherwise React Native would detach and re-attach the native children when the style changes, and a
      // text field would lose the focus.
      collapsable={false}
      style={[style, !canTap && styles.blocked]}
      // Also blocks touches that arrive before the phone has applied the new style.
      onStartShouldSetResponderCapture={() => !canTap}
    >
      {children}
      {/* In browsers, children with their own `pointerEvents` ignore `box-only`. This covers them. */}
      {!canTap && <View style={styles.cover} />}
    </View>
  );
}

const styles = StyleSheet.create({
  // Receives touches itself instead of passing them to its children.
  blocked: { pointerEvents: 'box-only' },
  cover: { ...StyleSheet.absoluteFill, pointerEvents: 'auto' },
});
