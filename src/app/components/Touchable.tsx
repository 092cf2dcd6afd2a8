import type { ReactNode } from 'react';
import { Pressable, type Role, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { usePress } from './usePress';

/** Smaller targets are missed. */
const MIN_TARGET_SIZE = 44;

interface TouchableProps {
  /** What it begins may be a promise: then no further press counts as long as the user waits for its end. */
  onPress: () => unknown;
  /** What it does; needed where no text inside says it. */
  label?: string;
  disabled?: boolean;
  role?: Role;
  checked?: boolean;
  style?: StyleProp<ViewStyle>;
  /** A function is told whether the user waits for what the last press has begun. */
  children: ReactNode | ((isBusy: boolean) => ReactNode);
}

/** Anything that can be pressed. It fades while a finger is on it, and while it is busy. */
export function Touchable(props: TouchableProps) {
  const { onPress, label, disabled, role = 'button', checked, style, children } = props;
  const { press, isBusy } = usePress(onPress);
  const rendersBusyState = typeof children === 'function';
  return (
    <Pressable
      role={role}
      aria-label={label}
      aria-checked={checked}
      aria-busy={isBusy}
      disabled={disabled}
      onPress={press}
      style={({ pressed }) => [
        styles.target,
        style,
        (pressed || (isBusy && !rendersBusyState)) && styles.pressed,
      ]}
    >
      {rendersBusyState ? children(isBusy) : children}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  target: {
    minWidth: MIN_TARGET_SIZE,
    minHeight: MIN_TARGET_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pressed: { opacity: 0.55 },
});
