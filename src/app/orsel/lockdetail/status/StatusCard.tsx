import { wideCardStyle } from '@orsel/framework/detail/cardStyle';
import type { ReactElement } from 'react';
import { StyleSheet, View } from 'react-native';

/** From left to right; for more there is no room. */
const sides = ['flex-start', 'center', 'flex-end'] as const;

/** What the lock tells of itself, in one row. Each slot has a key. */
export function StatusCard({ slots }: { slots: readonly ReactElement[] }) {
  return (
    <View style={styles.card}>
      {sides.map((alignItems, index) => (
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
