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
  /** Without it the row only shows. A promise is waited for before the row takes a further press. */
  onPress?: () => unknown;
  /** It could be pressed at other times. */
  disabled?: boolean;
  role?: Role;
  /** For one that is switched or chosen: whether it is on. */
  checked?: boolean;
  /** Read out in place of the texts in it. */
  label?: string;
  hint?: string;
  style?: StyleProp<ViewStyle>;
  /** Is told whether the user waits for what the last press has begun. */
  children: (isBusy: boolean) => ReactNode;
}

/** What lists are made of: white, and grey while a finger is on it. */
export function Row(props: RowProps) {
  const { onPress, disabled, role = 'button', checked, label, hint, style, children } = props;
  const { press, isBusy } = usePress(onPress);
  // As a button that takes no press it would be read out as switched off.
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
