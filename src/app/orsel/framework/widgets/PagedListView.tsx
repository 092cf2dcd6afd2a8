import { PageBottomInset } from '@components/PageBottomInset';
import { TapGuard } from '@components/TapGuard';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { RefreshControl } from '@platform/refreshControl';
import { observer } from 'mobx-react';
import { Component, type ComponentRef, createRef, PureComponent, type ReactElement } from 'react';
import { ActivityIndicator, FlatList, StyleSheet, View } from 'react-native';
import { ItemErrorBoundary } from './ItemErrorBoundary';
import type { PagedList } from './PagedList';
import { type EmptyState, StateView } from './StateView';

/** How far from the end the next page is fetched: people scroll faster than a cloud answers. */
const PREFETCH_SCREENS = 3;

/** `previous` is the row above, for headings between rows that differ. */
type RenderRow<Row> = (row: Row, previous: Row | undefined) => ReactElement;

interface PagedListViewProps<Row> {
  list: PagedList<Row>;
  renderRow: RenderRow<Row>;
  /** For a list without rows. */
  empty: EmptyState;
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
    const { list, renderRow } = this.props;
    const { rows, state, hasLoaded } = list;
    const [first] = rows;
    const today = new Date().toDateString();
    return (
      // News push the other rows on, one of which somebody may be about to touch.
      <TapGuard resetKey={first && list.keyOf(first)} style={styles.list}>
        <FlatList
          // Rows that come into an empty list and end above its edge would bring no further page.
          key={String(rows.length === 0)}
          ref={this.rows}
          data={rows}
          renderItem={({ item, index }) => (
            <ItemErrorBoundary name="A row of a list">
              <MemoizedRow
                row={item}
                previous={rows[index - 1]}
                renderRow={renderRow}
                today={today}
              />
            </ItemErrorBoundary>
          )}
          keyExtractor={(row, index) => list.keyOf(row) ?? String(index)}
          refreshControl={
            <RefreshControl
              refreshing={hasLoaded && state === 'refreshing'}
              onRefresh={() => list.refresh()}
            />
          }
          onScroll={({ nativeEvent }) => {
            list.isAtTop = nativeEvent.contentOffset.y <= 0;
          }}
          scrollEventThrottle={100}
          onEndReached={() => list.loadMore()}
          onEndReachedThreshold={PREFETCH_SCREENS}
          ListEmptyComponent={this.renderEmpty()}
          ListFooterComponent={
            <>
              {this.renderFooter()}
              <PageBottomInset.Consumer>
                {(height) => <View style={{ height }} />}
              </PageBottomInset.Consumer>
            </>
          }
          style={styles.list}
          contentContainerStyle={rows.length === 0 && styles.filled}
        />
      </TapGuard>
    );
  }

  private renderEmpty() {
    const { list, empty } = this.props;
    if (list.hasFailed) {
      return <StateView state="failed" text={list.errorMessage} onRetry={() => list.retry()} />;
    }
    return list.hasLoaded ? <StateView {...empty} state="empty" /> : <StateView state="loading" />;
  }

  /**
   * Of one height except while the list is fetched anew: it asks for more whenever its length has
   * changed. So it does after a refresh that brought the same rows, but not after a failure.
   */
  private renderFooter() {
    const { list, endText = strings('lockDynamicPage.noMoreDataTitle') } = this.props;
    return list.state === 'refreshing' || list.rows.length === 0 ? null : (
      <View style={styles.foot}>
        {list.state === 'loadingMore' && <ActivityIndicator color={COLOR.COLOR_2550F7} />}
        {(list.state === 'loadMoreFailed' || list.hasFailed) && (
          <Touchable onPress={() => list.retry()}>
            <Text style={[textStyles.detail, styles.retry]}>{strings('common.retryTxt')}</Text>
          </Touchable>
        )}
        {list.state === 'ended' && <Text style={[textStyles.caption, styles.end]}>{endText}</Text>}
      </View>
    );
  }
}

interface MemoizedRowProps<Row> {
  row: Row;
  previous: Row | undefined;
  renderRow: RenderRow<Row>;
  /** Rows say "yesterday" and the like. */
  today: string;
}

/** A further page draws none of the rows above it anew, and news only those that have changed. */
class MemoizedRow<Row> extends PureComponent<MemoizedRowProps<Row>> {
  override render() {
    const { row, previous, renderRow } = this.props;
    return renderRow(row, previous);
  }
}

const styles = StyleSheet.create({
  list: { flex: 1 },
  filled: { flexGrow: 1 },
  foot: { height: 52, justifyContent: 'center' },
  end: { textAlign: 'center' },
  retry: { fontWeight: '600', color: COLOR.COLOR_2550F7 },
});
