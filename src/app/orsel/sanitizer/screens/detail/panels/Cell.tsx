import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

/** Stands for what nobody knows now. */
export const UNKNOWN = '--';

interface CellProps {
  /** A text, or a picture 24 high. */
  value: ReactNode;
  label: string;
  /** Marks the value, as good or bad. */
  mark?: string;
  /** For a value of several words. */
  isWide?: boolean;
}

/** One thing that a sanitizer tells of itself: a value above what it is. */
export function Cell({ value, label, mark, isWide = false }: CellProps) {
  return (
    <View style={[styles.cell, isWide && styles.wide]}>
      <View style={styles.value}>
        {mark !== undefined && <Dot color={mark} />}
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

/** The colour alone would be too light for letters. */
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
