/*
 * Draws a small battery outline and fills it, in the same colour, up to the percentage that
 * `batteryStep` returns for the charge.
 */
import { StyleSheet, View } from 'react-native';
import { batteryStep } from './lockTexts';

interface BatteryProps {
  /** In percent. */
  power: number | null | undefined;
  color: string;
}

export function Battery({ power, color }: BatteryProps) {
  return (
    <View style={[styles.battery, { borderColor: color }]}>
      <View style={{ flex: 1, maxWidth: `${batteryStep(power)}%`, backgroundColor: color }} />
    </View>
  );
}

/**
 * Border and padding take 2 points on each side, which leaves 20 - 4 = 16 points of width for the
 * fill.
 */
const styles = StyleSheet.create({
  battery: {
    flexDirection: 'row',
    width: 20,
    height: 10,
    padding: 1,
    borderWidth: 1,
    borderRadius: 2,
  },
});
