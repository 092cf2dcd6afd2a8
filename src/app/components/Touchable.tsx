import type { ReactNode } from 'react';
import { Pressable, type Role, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';

/** Smaller targets are missed. */
const SMALLEST_TARGET = 44;

interface TouchableProps {
  onPress: () => void;
  /** What it does; needed where no text inside says it. */
  label?: string;
  disabled?: boolean;
  role?: Role;
  checked?: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** Anything that can be pressed. It fades while a finger is on it. */
export function Touchable({ label, role = 'button', checked, style, ...rest }: TouchableProps) {
  return (
    <Pressable
      {...rest}
      role={role}
      aria-label={label}
      aria-checked={checked}
      style={({ pressed }) => [styles.target, style, pressed && styles.pressed]}
    />
  );
}

const styles = StyleSheet.create({
  target: {
    minWidth: SMALLEST_TARGET,
    minHeight: SMALLEST_TARGET,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pressed: { opacity: 0.55 },
});
