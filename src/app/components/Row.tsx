import { COLOR } from '@orsel/foundation/constants/COLOR';
import type { ReactNode } from 'react';
import {
  Pressable,
  type Role,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { usePress } from './usePress';

interface RowProps {
  /** If this returns a promise, further presses are ignored until the promise settles. */
  onPress?: () => unknown;
  disabled?: boolean;
  role?: Role;
  checked?: boolean;
  /** Accessibility label. Defaults to the texts in the row. */
  label?: string;
  hint?: string;
  style?: StyleProp<ViewStyle>;
  /** `isBusy` is true if the promise returned by `onPress` is still pending after 300 ms. */
  children: (isBusy: boolean) => ReactNode;
}

/** A white list row that turns grey while pressed. */
export function Row(props: RowProps) {
  const { onPress, disabled, role = 'button', checked, label, hint, style, children } = props;
  const { press, isBusy } = usePress(onPress);
  // A screen reader would announce a button without an action as disabled.
  if (!onPress && checked === undefined) {
    return (
      <View accessible style={[styles.row, style]}>
        {children(false)}
      </View>
    );
  }
  return (
    <Pressable
      role={role}
      aria-label={label}
      aria-checked={checked}
      accessibilityHint={hint}
      aria-busy={isBusy}
      disabled={disabled || !onPress}
      onPress={press}
      style={({ pressed }) => [styles.row, style, pressed && styles.pressed]}
    >
      {children(isBusy)}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: 16,
    backgroundColor: COLOR.COLOR_WHITE,
  },
  pressed: { backgroundColor: COLOR.COLOR_F3F3F3 },
});
