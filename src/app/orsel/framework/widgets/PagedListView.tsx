import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { RefreshControl } from '@platform/refreshControl';
import { observer } from 'mobx-react';
import {
  Component,
  type ComponentRef,
  createRef,
  PureComponent,
  type ReactElement,
  type ReactNode,
} from 'react';
import { ActivityIndicator, FlatList, StyleSheet, View } from 'react-native';
import type { PagedList } from './PagedList';

/** `previous` is the row above, for headings between rows that differ. */
type RenderRow<Row> = (row: Row, previous: Row | undefined) => ReactElement;

interface PagedListViewProps<Row> {
  list: PagedList<Row>;
  renderRow: RenderRow<Row>;
  /** What stands there when there are no rows. */
  empty: ReactNode;
  /** Below the last row of all. */
  endText?: string;
}

/** Shows a `PagedList`: pulled down it begins anew, and its end brings the next page. */
@observer
export class PagedListView<Row> extends Component<PagedListViewProps<Row>> {
  private readonly rows = createRef<ComponentRef<typeof FlatList<Row>>>();
  private wasRefreshing = true;

  override componentDidUpdate() {
    const isRefreshing = this.props.list.state === 'refreshing';
    if (this.wasRefreshing && !isRefreshing) {
      // Other rows than before, such as those of another day, are read from their beginning.
      this.rows.current?.scrollToOffset({ offset: 0, animated: false });
    }
    this.wasRefreshing = isRefreshing;
  }

  override render() {
    const { list, renderRow, empty } = this.props;
    const { rows, state, hasFailed } = list;
    const nothing = hasFailed ? (
      <Text style={textStyles.detail}>{strings('common.getDataFailPopContent')}</Text>
    ) : (
      empty
    );
    return (
      <FlatList
        ref={this.rows}
        data={rows}
        renderItem={({ item, index }) => (
          <Place row={item} previous={rows[index - 1]} renderRow={renderRow} />
        )}
        keyExtractor={(row, index) => list.keyOf(row) ?? String(index)}
        refreshControl={
          <RefreshControl refreshing={state === 'refreshing'} onRefresh={() => list.refresh()} />
        }
        onEndReached={() => list.loadMore()}
        onEndReachedThreshold={0.3}
        ListEmptyComponent={
          state === 'refreshing' ? null : <View style={styles.empty}>{nothing}</View>
        }
        ListFooterComponent={this.renderFoot()}
        style={styles.list}
        contentContainerStyle={rows.length === 0 && styles.filled}
      />
    );
  }

  /**
   * Of one height except while the list is fetched anew: it asks for more whenever its length has
   * changed. So it does after a refresh that brought the same rows, but not after a failure.
   */
  private renderFoot() {
    const { list, endText = strings('lockDynamicPage.noMoreDataTitle') } = this.props;
    return list.state === 'refreshing' || list.rows.length === 0 ? null : (
      <View style={styles.foot}>
        {list.state === 'loadingMore' && <ActivityIndicator color={COLOR.COLOR_2550F7} />}
        {list.state === 'ended' && <Text style={[textStyles.caption, styles.end]}>{endText}</Text>}
      </View>
    );
  }
}

interface PlaceProps<Row> {
  row: Row;
  previous: Row | undefined;
  renderRow: RenderRow<Row>;
}

/** A further page draws none of the rows above it anew. */
class Place<Row> extends PureComponent<PlaceProps<Row>> {
  override render() {
    const { row, previous, renderRow } = this.props;
    return renderRow(row, previous);
  }
}

const styles = StyleSheet.create({
  list: { flex: 1 },
  filled: { flexGrow: 1 },
  empty: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 20 },
  foot: { height: 52, justifyContent: 'center' },
  end: { textAlign: 'center' },
});
