import type { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { action, actionBound, compareStructural, observable, observableRef } from 'mobx';
import type { BasePageStore } from '../BasePageStore';
import { whenBackAfterLongAbsence } from '../whenBackAfterLongAbsence';
import { whenVisibleAgain } from '../whenVisibleAgain';

interface PagedListOptions<Row> {
  /** Loads a page. The first page is 1. */
  fetch: (page: number, pageSize: number) => Operation<readonly Row[] | null | undefined>;
  /** Returns the unique key of a row. Rows without a key are never treated as duplicates. */
  keyOf: (row: Row) => string | undefined;
  pageSize?: number;
  /** Called after the first page has loaded. */
  onRefreshed?: (rows: readonly Row[]) => void;
  /** Called when a refresh returns a first row with another key than before. */
  onFirstRowChanged?: (first: Row, before: Row | undefined) => void;
  /** For further reactions to a failure. The message is already shown. */
  onFailure?: (failure: BaseException) => void;
}

/** A list that loads page by page. Loads one page at a time. A refresh invalidates pending requests. */
export class PagedList<Row> {
  @observableRef accessor rows: readonly Row[] = [];
  /** 'loadMoreFailed': there are more pages, but the next one couldn't be loaded. */
  @observable accessor state: 'refreshing' | 'idle' | 'loadingMore' | 'loadMoreFailed' | 'ended' =
    'refreshing';

  /**
   * True after the first successful refresh. Until then, having no rows doesn't mean that the list is empty.
   */
  @observable accessor hasLoaded = false;

  /** True if the last refresh failed. */
  @observable accessor hasFailed = false;
  /** Message about the last failure, if there is one. `PagedListView` shows it while there are no rows. */
  @observable accessor errorMessage: string | undefined;
  /** True if the user hasn't scrolled down. Set by `PagedListView`. */
  isAtTop = true;

  private nextPage = 1;
  private pageRequest: Operation<unknown> | undefined;
  private newRowsRequest: Operation<unknown> | undefined;

  constructor(
    private readonly store: BasePageStore,
    private readonly options: PagedListOptions<Row>,
  ) {
    whenVisibleAgain(store, () => this.refreshSilently());
    // If the user is at the top, `refreshSilently` already shows the new rows.
    whenBackAfterLongAbsence(store, () => this.isAtTop || this.reload());
  }

  readonly keyOf = (row: Row) => this.options.keyOf(row);

  private get pageSize(): number {
    return this.options.pageSize ?? 20;
  }

  /** Shows cached rows until the first page has loaded. */
  @action startWithCached(knownRows: readonly Row[] = []): void {
    this.rows = knownRows;
    this.reload();
  }

  /** Loads the first page again. A subclass may also reset its filter here. */
  refresh(): void {
    this.reload();
  }

  /**
   * Loads new rows without a loading state. Only does this at the top of the list, because the visible rows
   * would move otherwise. Also repeats a failed request.
   */
  @actionBound refreshSilently(): void {
    if (!this.pageRequest) {
      // The list hasn't been loaded yet.
      return;
    }
    if (this.state === 'loadMoreFailed') {
      this.loadMore();
    }
    if (this.state === 'refreshing' || !this.hasLoaded) {
      // Also restarts a pending refresh, because its response may be outdated.
      this.reload();
    } else if (this.canShowNewRows) {
      this.fetchNewRows();
    }
  }

  /**
   * True if the user is at the top. Also true after a failed refresh, because `loadMore` only works again
   * once the first page has loaded.
   */
  private get canShowNewRows(): boolean {
    return this.isAtTop || this.hasFailed;
  }

  /** Repeats the last request if it failed. */
  retry(): void {
    if (this.hasFailed) {
      this.reload();
    } else if (this.state === 'loadMoreFailed') {
      this.loadMore();
    }
  }

  @action protected reload(): void {
    this.newRowsRequest = undefined;
    this.state = 'refreshing';
    this.hasFailed = false;
    this.fetchPage(1);
  }

  /** Does nothing if the last refresh failed, even if there are older rows. */
  @action loadMore(): void {
    const canLoad = this.state === 'idle' || this.state === 'loadMoreFailed';
    if (canLoad && this.hasLoaded && !this.hasFailed) {
      this.state = 'loadingMore';
      this.fetchPage(this.nextPage);
    }
  }

  private async fetchPage(page: number) {
    const request = this.options.fetch(page, this.pageSize);
    this.pageRequest = request;
    await request;
    // The outcome of an outdated request is ignored, including a failure.
    if (this.pageRequest === request) {
      await this.store.request(request, {
        onSuccess: (rows) => this.handlePage(page, rows ?? []),
        onFailure: (failure) => {
          this.state = page === 1 ? 'idle' : 'loadMoreFailed';
          this.hasFailed = page === 1;
          this.errorMessage = failure.displayMessage || undefined;
          this.options.onFailure?.(failure);
        },
        // Cancelling another operation must not cancel this request. The list would stay in its loading state.
        isUserInitiated: false,
        // An empty list shows the reason itself. Cached rows only get a retry button.
        shouldSkipToast: this.rows.length === 0 || !this.hasLoaded,
      });
    }
  }

  private async fetchNewRows() {
    const request = this.options.fetch(1, this.pageSize);
    this.newRowsRequest = request;
    await request;
    if (this.newRowsRequest === request) {
      await this.store.request(request, {
        onSuccess: (newest) => this.canShowNewRows && this.mergeNewest(newest ?? []),
        onFailure: this.options.onFailure,
        // By default, such a request shows no toast if it fails.
        isUserInitiated: false,
      });
    }
  }

  /** Keeps the rows of further pages if they directly follow the new ones. */
  private mergeNewest(newest: readonly Row[]) {
    const last = newest.at(-1);
    const key = last && this.keyOf(last);
    const lastIndex =
      key === undefined ? -1 : this.rows.findIndex((row) => this.keyOf(row) === key);
    const older = this.rows.slice(lastIndex + 1);
    // A short first page may mean that the other rows were deleted.
    if (lastIndex < 0 || (newest.length < this.pageSize && older.length > 0)) {
      // Drops the response to a pending `loadMore`.
      this.pageRequest = this.newRowsRequest;
      this.handlePage(1, newest);
    } else {
      this.replaceRows([...newest, ...older]);
    }
  }

  private handlePage(page: number, received: readonly Row[]) {
    // After a refresh, the view scrolls to the top.
    this.isAtTop ||= this.state === 'refreshing';
    this.nextPage = page + 1;
    this.state = 'idle';
    if (page === 1) {
      this.replaceRows(received);
      return;
    }
    const before = this.rows;
    this.rows = this.removeDuplicates([...before, ...received]);
    if (received.length === 0) {
      // Only an empty page marks the end. A shorter one may result from rows that the app has filtered out.
      this.state = 'ended';
    } else if (this.rows.length === before.length) {
      this.loadMore();
    }
  }

  private replaceRows(rows: readonly Row[]) {
    const { onFirstRowChanged, onRefreshed } = this.options;
    const [before] = this.rows;
    this.rows = this.reuseUnchangedRows(this.removeDuplicates(rows));
    const [first] = this.rows;
    const isNew = first && !(before && this.keyOf(before) === this.keyOf(first));
    if (isNew && this.hasLoaded) {
      onFirstRowChanged?.(first, before);
    }
    this.hasLoaded = true;
    this.hasFailed = false;
    onRefreshed?.(this.rows);
  }

  /** Reuses the objects of unchanged rows, so that the view doesn't re-render them. */
  private reuseUnchangedRows(rows: readonly Row[]): readonly Row[] {
    const knownRows = new Map(this.rows.map((row) => [this.keyOf(row), row]));
    return rows.map((row) => {
      const existing = knownRows.get(this.keyOf(row));
      return existing !== undefined && compareStructural(existing, row) ? existing : row;
    });
  }

  /** When rows are added in the cloud, older ones move to the next page and are returned again. */
  private removeDuplicates(rows: readonly Row[]): readonly Row[] {
    const knownRows = new Set<string>();
    return rows.filter((row) => {
      const key = this.keyOf(row);
      if (key === undefined) {
        return true;
      }
      const isNew = !knownRows.has(key);
      knownRows.add(key);
      return isNew;
    });
  }
}
