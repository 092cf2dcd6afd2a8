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
      // Without this, React Native would restructure the native views each time the style changes.
      collapsable={false}
      style={[style, !canTap && styles.blocked]}
      // A touch on the old content may arrive after the change. It is blocked here.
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
