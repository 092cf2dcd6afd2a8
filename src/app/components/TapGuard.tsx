import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useCanTap } from './useCanTap';

interface TapGuardProps {
  /** Taps are ignored for a moment after this changes. */
  resetKey: unknown;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** Prevents a double tap from hitting a button that has just replaced another one. */
export function TapGuard({ resetKey, style, children }: TapGuardProps) {
  const canTap = useCanTap(resetKey);
  return (
    <View
      // Otherwise React Native re-attaches the children each time `canTap` changes, and a text field loses
      // the focus.
      collapsable={false}
      style={[style, !canTap && styles.blocked]}
      // Also blocks touches that arrive before the phone has applied the new style.
      onStartShouldSetResponderCapture={() => !canTap}
    >
      {children}
      {/* In browsers, children with their own `pointerEvents` ignore `box-only`. This view covers them. */}
      {!canTap && <View style={styles.cover} />}
    </View>
  );
}

const styles = StyleSheet.create({
  blocked: { pointerEvents: 'box-only' },
  cover: { ...StyleSheet.absoluteFill, pointerEvents: 'auto' },
});
