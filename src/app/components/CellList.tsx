import { COLOR } from '@orsel/foundation/constants/COLOR';
import { type ReactElement, useContext } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { PageBottomInset } from './PageBottomInset';
import { PullToRefresh } from './PullToRefresh';
import { CARD_RADIUS } from './RADIUS';

interface CellListProps<Row> {
  rows: readonly Row[];
  keyOf: (row: Row) => string;
  renderRow: (row: Row) => ReactElement;
  header?: ReactElement;
  footer?: ReactElement;
  onRefresh?: () => Promise<unknown>;
}

/** A virtualized list that looks like a `CellGroup`. Use it in a `Page` with `fill`. */
export function CellList<Row>(props: CellListProps<Row>) {
  const { rows, keyOf, renderRow, header, footer, onRefresh } = props;
  const paddingBottom = MARGIN + useContext(PageBottomInset);
  return (
    <FlatList
      data={rows}
      keyExtractor={keyOf}
      renderItem={({ item, index }) => (
        <View
          style={[
            styles.row,
            index === 0 && styles.first,
            index === rows.length - 1 && styles.last,
          ]}
        >
          {index > 0 && <View style={styles.line} />}
          {renderRow(item)}
        </View>
      )}
      refreshControl={onRefresh && <PullToRefresh onRefresh={onRefresh} />}
      ListHeaderComponent={header}
      ListHeaderComponentStyle={header && styles.header}
      ListFooterComponent={footer}
      ListFooterComponentStyle={footer && styles.footer}
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={[styles.content, { paddingBottom }]}
    />
  );
}

const MARGIN = 16;

const styles = StyleSheet.create({
  content: { padding: MARGIN },
  header: { marginBottom: 16 },
  footer: { marginTop: 16 },
  row: { overflow: 'hidden', backgroundColor: COLOR.COLOR_WHITE },
  first: { borderTopLeftRadius: CARD_RADIUS, borderTopRightRadius: CARD_RADIUS },
  last: { borderBottomLeftRadius: CARD_RADIUS, borderBottomRightRadius: CARD_RADIUS },
  line: {
    height: StyleSheet.hairlineWidth,
    marginLeft: 16,
    backgroundColor: COLOR.COLOR_E7E7E7,
  },
});
