import { COLOR } from '@orsel/foundation/constants/COLOR';
import { useNativeDriver } from '@platform/nativeDriver';
import { useEffect, useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { Touchable } from './Touchable';

interface SwitchProps {
  /** What it switches. */
  label: string;
  value: boolean;
  disabled?: boolean;
  /** Gets the wished value; the switch moves when `value` does. */
  onValueChange: (value: boolean) => void;
}

const TRAVEL = 20;

export function Switch({ label, value, disabled, onValueChange }: SwitchProps) {
  const [position] = useState(() => new Animated.Value(value ? TRAVEL : 0));
  useEffect(() => {
    const toValue = value ? TRAVEL : 0;
    Animated.timing(position, { toValue, duration: 140, useNativeDriver }).start();
  }, [position, value]);

  return (
    <Touchable
      role="switch"
      label={label}
      checked={value}
      disabled={disabled}
      onPress={() => onValueChange(!value)}
    >
      <View style={[styles.track, value && styles.on, disabled && styles.disabled]}>
        <Animated.View style={[styles.thumb, { transform: [{ translateX: position }] }]} />
      </View>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  track: {
    width: 48,
    height: 28,
    borderRadius: 14,
    padding: 2,
    backgroundColor: COLOR.COLOR_929292,
  },
  on: { backgroundColor: COLOR.COLOR_2550F7 },
  disabled: { opacity: 0.4 },
  thumb: { width: 24, height: 24, borderRadius: 12, backgroundColor: COLOR.COLOR_WHITE },
});
