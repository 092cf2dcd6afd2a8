import { NormalTextCell } from '@components/NormalTextCell';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

interface RowWithControlProps
  extends Pick<
    ComponentProps<typeof NormalTextCell>,
    'title' | 'subTitle' | 'content' | 'onClick'
  > {
  children: ReactNode;
}

/** A pressable row with a switch or a button at its end. */
export const RowWithControl = ({ children, ...row }: RowWithControlProps) => (
  <View style={styles.row}>
    <View style={styles.cell}>
      <NormalTextCell {...row} />
    </View>
    {children}
  </View>
);

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingRight: 16,
    backgroundColor: COLOR.COLOR_WHITE,
  },
  cell: { flex: 1 },
});
