import type { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { action, actionBound, compareStructural, observable, observableRef } from 'mobx';
import type { BasePageStore } from '../BasePageStore';
import { whenBackAfterLongAbsence } from '../whenBackAfterLongAbsence';
import { whenVisibleAgain } from '../whenVisibleAgain';

interface PagedListOptions<Row> {
  /** Asks a controller for a page, from 1 on. */
  fetch: (page: number, pageSize: number) => Operation<readonly Row[] | null | undefined>;
  /** What tells a row from all others. A row without it is kept however often it comes. */
  keyOf: (row: Row) => string | undefined;
  pageSize?: number;
  /** Runs when the newest rows have come. */
  onRefreshed?: (rows: readonly Row[]) => void;
  /** Runs when there is another first row than before; the former one may only have changed. */
  onFirstRowChanged?: (first: Row, before: Row | undefined) => void;
  /** For what the screen has to do about it beside telling it. */
  onFailure?: (failure: BaseException) => void;
}

/**
 * Rows that the cloud gives page by page. Each answer belongs to the page that was asked for: a
 * refresh makes the answers to all earlier requests void, and one further page loads at a time.
 */
export class PagedList<Row> {
  @observableRef accessor rows: readonly Row[] = [];
  /** 'loadMoreFailed': there is more, and it could not be had. */
  @observable accessor state: 'refreshing' | 'idle' | 'loadingMore' | 'loadMoreFailed' | 'ended' =
    'refreshing';

  /** A refresh has succeeded: without rows there are none. */
  @observable accessor hasLoaded = false;

  /** The last refresh has brought nothing, which doesn't say that there is nothing. */
  @observable accessor hasFailed = false;
  /** Why, if the user may know. `PagedListView` tells it as long as there are no rows. */
  @observable accessor errorMessage: string | undefined;
  /** The user has not scrolled on; `PagedListView` tells it. */
  isAtTop = true;

  private nextPage = 1;
  private latestRequest: Operation<unknown> | undefined;
  private newRowsRequest: Operation<unknown> | undefined;

  constructor(
    private readonly store: BasePageStore,
    private readonly options: PagedListOptions<Row>,
  ) {
    whenVisibleAgain(store, () => this.refreshSilently());
    whenBackAfterLongAbsence(store, () => this.isAtTop || this.reload());
  }

  readonly keyOf = (row: Row) => this.options.keyOf(row);

  private get pageSize(): number {
    return this.options.pageSize ?? 20;
  }

  /** Shows what is known already until the first page is there. */
  @action startWithCached(known: readonly Row[] = []): void {
    this.rows = known;
    this.reload();
  }

  refresh(): void {
    this.reload();
  }

  /** There may be news, of which nothing shows but the new rows. Whoever has scrolled on keeps their place. */
  @actionBound refreshSilently(): void {
    if (!this.latestRequest) {
      // Nobody has asked for anything yet.
      return;
    }
    if (this.state === 'loadMoreFailed') {
      this.loadMore();
    }
    if (this.state === 'refreshing' || !this.hasLoaded) {
      this.reload();
    } else if (this.canShowNewRows) {
      this.fetchNewRows();
    }
  }

  private get canShowNewRows(): boolean {
    return this.isAtTop || this.hasFailed;
  }

  /** Asks again for what could not be had, if there is such. */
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

  /** After a refresh that has not succeeded there is no further page, whatever is shown. */
  @action loadMore(): void {
    const canLoad = this.state === 'idle' || this.state === 'loadMoreFailed';
    if (canLoad && this.hasLoaded && !this.hasFailed) {
      this.state = 'loadingMore';
      this.fetchPage(this.nextPage);
    }
  }

  private async fetchPage(page: number) {
    const request = this.options.fetch(page, this.pageSize);
    this.latestRequest = request;
    await request;
    if (this.latestRequest === request) {
      await this.store.request(request, {
        onSuccess: (rows) => this.handlePage(page, rows ?? []),
        onFailure: (failure) => {
          this.state = page === 1 ? 'idle' : 'loadMoreFailed';
          this.hasFailed = page === 1;
          this.errorMessage = failure.displayMessage || undefined;
          this.options.onFailure?.(failure);
        },
        // Until the first page has come, the view itself says that it has not.
        isUserInitiated: false,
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
        isUserInitiated: false,
      });
    }
  }

  /** The rows of further pages stay where they follow on the newest ones. */
  private mergeNewest(newest: readonly Row[]) {
    const last = newest.at(-1);
    const key = last && this.keyOf(last);
    const place = key === undefined ? -1 : this.rows.findIndex((row) => this.keyOf(row) === key);
    const older = this.rows.slice(place + 1);
    // After a short page there may be nothing more.
    if (place < 0 || (newest.length < this.pageSize && older.length > 0)) {
      this.latestRequest = this.newRowsRequest;
      this.handlePage(1, newest);
    } else {
      this.replaceRows([...newest, ...older]);
    }
  }

  private handlePage(page: number, received: readonly Row[]) {
    // The view then shows the first row.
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
      // A short page need not be the last: rows that the app doesn't know have been left out.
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

  /**
   * The view draws only the rows that are new to it. Models that differ only in `@observable accessor` fields
   * count as the same.
   */
  private reuseUnchangedRows(rows: readonly Row[]): readonly Row[] {
    const known = new Map(this.rows.map((row) => [this.keyOf(row), row]));
    return rows.map((row) => {
      const former = known.get(this.keyOf(row));
      return former !== undefined && compareStructural(former, row) ? former : row;
    });
  }

  /** New rows at the cloud push old ones on to the next page, where they come again. */
  private removeDuplicates(rows: readonly Row[]): readonly Row[] {
    const known = new Set<string>();
    return rows.filter((row) => {
      const key = this.keyOf(row);
      if (key === undefined) {
        return true;
      }
      const isNew = !known.has(key);
      known.add(key);
      return isNew;
    });
  }
}
