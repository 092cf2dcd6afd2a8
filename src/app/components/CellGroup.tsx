import { COLOR } from '@orsel/foundation/constants/COLOR';
import { Children, Fragment, isValidElement, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { CARD_RADIUS } from './RADIUS';
import { Text } from './Text';
import { textStyles } from './textStyles';

interface CellGroupProps {
  title?: string;
  /** Explanation below the rows. */
  note?: string;
  children: ReactNode;
}

/** A card of rows with separator lines. */
export function CellGroup({ title, note, children }: CellGroupProps) {
  const rows = Children.toArray(children);
  if (rows.length === 0) {
    return null;
  }
  return (
    <View>
      {title !== undefined && (
        <Text role="heading" style={[textStyles.detail, styles.text]}>
          {title}
        </Text>
      )}
      <View style={styles.rows}>
        {rows.map((row, index) => (
          <Fragment key={isValidElement(row) ? row.key : index}>
            {index > 0 && <View style={styles.line} />}
            {row}
          </Fragment>
        ))}
      </View>
      {note !== undefined && <Text style={[textStyles.caption, styles.text]}>{note}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  rows: { borderRadius: CARD_RADIUS, overflow: 'hidden', backgroundColor: COLOR.COLOR_WHITE },
  text: { paddingHorizontal: 16, paddingVertical: 8 },
  line: {
    height: StyleSheet.hairlineWidth,
    marginLeft: 16,
    backgroundColor: COLOR.COLOR_E7E7E7,
  },
});
