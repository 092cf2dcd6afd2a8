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

/** Loads the next page when the user is this many screens away from the end. */
const PREFETCH_SCREENS = 3;

/** `previous` is the row above, to decide whether a heading is needed. */
type RenderRow<Row> = (row: Row, previous: Row | undefined) => ReactElement;

interface PagedListViewProps<Row> {
  list: PagedList<Row>;
  renderRow: RenderRow<Row>;
  empty: EmptyState;
  endText?: string;
}

/** Renders a `PagedList` with pull to refresh and infinite scrolling. */
@observer
export class PagedListView<Row> extends Component<PagedListViewProps<Row>> {
  private readonly flatList = createRef<ComponentRef<typeof FlatList<Row>>>();
  // `PagedList` starts in the state 'refreshing'.
  private wasRefreshing = true;

  override componentDidUpdate() {
    const isRefreshing = this.props.list.state === 'refreshing';
    if (this.wasRefreshing && !isRefreshing) {
      // A refresh may replace all rows, e.g. after the user has selected another day.
      this.flatList.current?.scrollToOffset({ offset: 0, animated: false });
    }
    this.wasRefreshing = isRefreshing;
  }

  override render() {
    const { list, renderRow } = this.props;
    const { rows, state, hasLoaded } = list;
    const [first] = rows;
    const today = new Date().toDateString();
    return (
      // New rows move the others down, so taps are ignored briefly.
      <TapGuard resetKey={first && list.keyOf(first)} style={styles.list}>
        <FlatList
          // Remounts `FlatList` when the first rows arrive. Otherwise it wouldn't request the next page if
          // these rows don't fill the screen.
          key={String(rows.length === 0)}
          ref={this.flatList}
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
   * Keeps its height after a failure. Otherwise the failed request would be repeated at once, because
   * `FlatList` requests the next page when the height of its content changes. A refresh hides the footer, so
   * that loading can continue when it reappears.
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
  /** A new date re-renders all rows, because they contain texts such as "yesterday". */
  today: string;
}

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
