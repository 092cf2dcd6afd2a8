import { COLOR } from '@orsel/foundation/constants/COLOR';
import { StyleSheet, View } from 'react-native';

interface PasswordCellsProps {
  /** Length of the password, if it is fixed. */
  count?: number;
  /** Number of typed digits. */
  filled: number;
}

/** One cell for each digit of a password. */
export function PasswordCells({ count, filled }: PasswordCellsProps) {
  return (
    <View
      accessible
      role="img"
      aria-label={count === undefined ? `${filled}` : `${filled} / ${count}`}
      style={styles.row}
    >
      {Array.from({ length: count ?? filled }, (_, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: cells have no identity other than their index.
        <View key={index} style={styles.cell}>
          {index < filled && <View style={styles.dot} />}
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'center', gap: 10, height: 48 },
  cell: {
    flex: 1,
    maxWidth: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderBottomWidth: 1,
    borderColor: COLOR.COLOR_A3A3A3,
  },
  dot: { width: 12, height: 12, borderRadius: 6, backgroundColor: COLOR.COLOR_141418 },
});
