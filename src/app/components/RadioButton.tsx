/*
 * Draws one option of a radio group: a ring, a dot inside it when selected, and any content as its
 * label. It holds no state of its own. Selection, sizes and colors come from the context of the
 * surrounding group, and a press goes back there with the position and `value` of this button.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { type RadioValue, useRadioGroup, useRadioIndex } from './RadioGroup';
import { Touchable } from './Touchable';

interface RadioButtonProps {
  value: RadioValue;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

export function RadioButton({ value, disabled, style, children }: RadioButtonProps) {
  const { selectedIndex, onSelect, size, thickness, ...colors } = useRadioGroup();
  const index = useRadioIndex();
  // Compares positions, not values, so two buttons with the same `value` are still told apart.
  const isSelected = index === selectedIndex;
  const color = isSelected ? colors.activeColor : colors.color;
  const ring = { width: size, height: size, borderRadius: size / 2, borderWidth: thickness };
  // Half the size of the ring: with a size of 20, the dot is 10 wide with a radius of 5.
  const dot = { width: size / 2, height: size / 2, borderRadius: size / 4 };
  return (
    <Touchable
      role="radio"
      checked={isSelected}
      disabled={disabled}
      onPress={() => onSelect(index, value)}
      style={[
        styles.button,
        isSelected && { backgroundColor: colors.highlightColor },
        disabled && styles.disabled,
        style,
      ]}
    >
      <View style={[styles.ring, ring, { borderColor: color }]}>
        {isSelected && <View style={[dot, { backgroundColor: color }]} />}
      </View>
      <View style={styles.label}>{children}</View>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  button: { flexDirection: 'row', justifyContent: 'flex-start', gap: 8, padding: 10 },
  disabled: { opacity: 0.4 },
  ring: { alignItems: 'center', justifyContent: 'center' },
  label: { flexShrink: 1 },
});
