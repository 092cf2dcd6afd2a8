import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useSettled } from './useCanTap';

interface SettlingProps {
  /** What there is to press: whenever it becomes something else, touches wait until the user can see it. */
  shown: unknown;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** For buttons that take the place of others, and for whole screens: `<Settling shown={isTalking}>`. */
export function Settling({ shown, style, children }: SettlingProps) {
  const isSettled = useSettled(shown);
  return (
    <View
      // The phone would put all that lies in it elsewhere, twice, if this came and went.
      collapsable={false}
      style={[style, !isSettled && styles.unsettled]}
      // While the phone draws what is new it aims further touches at what was there before.
      onStartShouldSetResponderCapture={() => !isSettled}
    >
      {children}
      {/* In a browser, parts that ask for touches themselves would still get them. */}
      {!isSettled && <View style={styles.cover} />}
    </View>
  );
}

const styles = StyleSheet.create({
  // Takes the touches, and gives none to what lies in it.
  unsettled: { pointerEvents: 'box-only' },
  cover: { ...StyleSheet.absoluteFill, pointerEvents: 'auto' },
});
