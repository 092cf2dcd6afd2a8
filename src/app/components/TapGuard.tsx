import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useCanTap } from './useCanTap';

interface TapGuardProps {
  /** What there is to press: whenever it becomes something else, touches wait until the user can see it. */
  resetKey: unknown;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** For buttons that take the place of others, and for whole screens: `<Settling shown={isTalking}>`. */
export function TapGuard({ resetKey, style, children }: TapGuardProps) {
  const canTap = useCanTap(resetKey);
  return (
    <View
      // The phone would put all that lies in it elsewhere, twice, if this came and went.
      collapsable={false}
      style={[style, !canTap && styles.unsettled]}
      // While the phone draws what is new it aims further touches at what was there before.
      onStartShouldSetResponderCapture={() => !canTap}
    >
      {children}
      {/* In a browser, parts that ask for touches themselves would still get them. */}
      {!canTap && <View style={styles.cover} />}
    </View>
  );
}

const styles = StyleSheet.create({
  // Takes the touches, and gives none to what lies in it.
  unsettled: { pointerEvents: 'box-only' },
  cover: { ...StyleSheet.absoluteFill, pointerEvents: 'auto' },
});
