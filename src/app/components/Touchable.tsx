import type { ReactNode } from 'react';
import { Pressable, type Role, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { usePress } from './usePress';

/** Minimum width and height of the touch target. A smaller icon is centered in it. */
const MIN_TARGET_SIZE = 44;

interface TouchableProps {
  /** If this returns a promise, further presses are ignored until the promise settles. */
  onPress: () => unknown;
  /** Accessibility label; needed if the children contain no text. */
  label?: string;
  disabled?: boolean;
  role?: Role;
  checked?: boolean;
  style?: StyleProp<ViewStyle>;
  /** A function can render its own busy state, which replaces the fading. */
  children: ReactNode | ((isBusy: boolean) => ReactNode);
}

/** A pressable area that fades while it is pressed or busy. */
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
