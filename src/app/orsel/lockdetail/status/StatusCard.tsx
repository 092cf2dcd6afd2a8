import { wideCardStyle } from '@orsel/framework/detail/cardStyle';
import type { ReactElement } from 'react';
import { StyleSheet, View } from 'react-native';

/** From left to right. There is room for three slots. */
const alignments = ['flex-start', 'center', 'flex-end'] as const;

/** A row with the lock's state. Each slot needs a `key`. */
export function StatusCard({ slots }: { slots: readonly ReactElement[] }) {
  return (
    <View style={styles.card}>
      {alignments.map((alignItems, index) => (
        <View key={slots[index]?.key ?? alignItems} style={[styles.slot, { alignItems }]}>
          {slots[index]}
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    ...wideCardStyle,
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 88,
    padding: 16,
  },
  slot: { flex: 1 },
});
