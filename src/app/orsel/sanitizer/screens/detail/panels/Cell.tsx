import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

export const UNKNOWN = '--';

interface CellProps {
  /** A text, or an image with a height of 24. */
  value: ReactNode;
  label: string;
  dotColor?: string;
  /** For values of several words. */
  isWide?: boolean;
}

/** A value with its label below. */
export function Cell({ value, label, dotColor, isWide = false }: CellProps) {
  return (
    <View style={[styles.cell, isWide && styles.wide]}>
      <View style={styles.value}>
        {dotColor !== undefined && <Dot color={dotColor} />}
        {typeof value === 'string' ? (
          <Text
            style={[textStyles.title, styles.text, isWide && value !== UNKNOWN && styles.words]}
          >
            {value}
          </Text>
        ) : (
          value
        )}
      </View>
      <Text style={[textStyles.caption, styles.text]}>{label}</Text>
    </View>
  );
}

/** Shows a level as a color. The text next to it isn't colored, because the contrast would be too low. */
export const Dot = ({ color }: { color: string }) => (
  <View style={[styles.dot, { backgroundColor: color }]} />
);

const styles = StyleSheet.create({
  cell: { flex: 1, alignItems: 'center', gap: 4 },
  wide: { flex: 1.8 },
  value: { flexDirection: 'row', alignItems: 'center', gap: 6, minHeight: 24 },
  text: { flexShrink: 1, textAlign: 'center', color: COLOR.COLOR_333333 },
  words: { fontSize: 14, lineHeight: 20 },
  dot: { width: 10, height: 10, borderRadius: 5 },
});
