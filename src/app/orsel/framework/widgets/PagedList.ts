import type { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { action, actionBound, compareStructural, observable, observableRef } from 'mobx';
import type { BasePageStore } from '../BasePageStore';
import { whenBackAfterLongAbsence } from '../whenBackAfterLongAbsence';
import { whenVisibleOrOnlineAgain } from '../whenVisibleOrOnlineAgain';

interface PagedListOptions<Row> {
  /** The first page is 1. */
  fetch: (page: number, pageSize: number) => Operation<readonly Row[] | null | undefined>;
  /** Rows without a key are never treated as duplicates. */
  keyOf: (row: Row) => string | undefined;
  pageSize?: number;
  onRefreshed?: (rows: readonly Row[]) => void;
  onFirstRowChanged?: (first: Row, before: Row | undefined) => void;
  onFailure?: (failure: BaseException) => void;
}

/** Loads a list page by page, and updates it when the screen becomes visible again. */
export class PagedList<Row> {
  @observableRef accessor rows: readonly Row[] = [];
  @observable accessor state: 'refreshing' | 'idle' | 'loadingMore' | 'loadMoreFailed' | 'ended' =
    'refreshing';

  /** False while `rows` are only cached or not loaded yet. */
  @observable accessor hasLoaded = false;

  /** True if the last refresh failed. */
  @observable accessor hasFailed = false;
  @observable accessor errorMessage: string | undefined;
  /** Set by `PagedListView`. */
  isAtTop = true;

  private nextPage = 1;
  private pageRequest: Operation<unknown> | undefined;
  private newRowsRequest: Operation<unknown> | undefined;

  constructor(
    private readonly store: BasePageStore,
    private readonly options: PagedListOptions<Row>,
  ) {
    whenVisibleOrOnlineAgain(store, () => this.refreshSilently());
    // If the user is at the top, `refreshSilently` already shows the new rows.
    whenBackAfterLongAbsence(store, () => this.isAtTop || this.reload());
  }

  readonly keyOf = (row: Row) => this.options.keyOf(row);

  private get pageSize(): number {
    return this.options.pageSize ?? 20;
  }

  @action startWithCached(knownRows: readonly Row[] = []): void {
    this.rows = knownRows;
    this.reload();
  }

  /** Subclasses may also reset their filter here. */
  refresh(): void {
    this.reload();
  }

  @actionBound refreshSilently(): void {
    const hasStarted = this.pageRequest !== undefined;
    if (!hasStarted) {
      return;
    }
    if (this.state === 'loadMoreFailed') {
      this.loadMore();
    }
    if (this.state === 'refreshing' || !this.hasLoaded) {
      // Also restarts a pending refresh, because its response may be outdated.
      this.reload();
    } else if (this.needsNewRows) {
      this.fetchNewRows();
    }
  }

  /** If the user has scrolled down, new rows would move the visible ones. */
  private get needsNewRows(): boolean {
    return this.isAtTop || this.hasFailed;
  }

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
    // Ignores outdated requests, even if they fail.
    if (this.pageRequest === request) {
      await this.store.request(request, {
        onSuccess: (rows) => this.handlePage(page, rows ?? []),
        onFailure: (failure) => {
          this.state = page === 1 ? 'idle' : 'loadMoreFailed';
          this.hasFailed = page === 1;
          this.errorMessage = failure.displayMessage || undefined;
          this.options.onFailure?.(failure);
        },
        isBackground: true,
        // The list itself shows these failures.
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
        onSuccess: (newest) => this.needsNewRows && this.mergeNewest(newest ?? []),
        onFailure: this.options.onFailure,
        isBackground: true,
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

  /** Prevents unchanged rows from being rendered again. */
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
