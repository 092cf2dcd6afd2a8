import type { Operation } from '@orsel/foundation/results/Outcome';
import { action, actionBound, observable, observableRef } from 'mobx';
import type { BasePageStore } from '../BasePageStore';
import { whenReturned } from '../whenReturned';
import { whenSeenAgain } from '../whenSeenAgain';

interface PagedListOptions<Row> {
  /** Asks a controller for a page, from 1 on. */
  ask: (page: number, pageSize: number) => Operation<readonly Row[] | null | undefined>;
  /** What tells a row from all others. A row without it is kept however often it comes. */
  keyOf: (row: Row) => string | undefined;
  pageSize?: number;
  /** Runs when a refresh has brought its rows. */
  onRefreshed?: (rows: readonly Row[]) => void;
  /** Runs when a later one has brought another first row. */
  onNews?: () => void;
}

/**
 * Rows that the cloud gives page by page. Each answer belongs to the page that was asked for: a
 * refresh makes the answers to all earlier requests void, and one further page loads at a time.
 */
export class PagedList<Row> {
  @observableRef accessor rows: readonly Row[] = [];
  /** 'brokenOff': there is more, and it could not be had. */
  @observable accessor state: 'refreshing' | 'idle' | 'loadingMore' | 'brokenOff' | 'ended' =
    'refreshing';

  /** A refresh has succeeded: without rows there are none. */
  @observable accessor isKnown = false;

  /** The last refresh has brought nothing, which doesn't say that there is nothing. */
  @observable accessor hasFailed = false;
  /** Why, if the user may know. `PagedListView` tells it as long as there are no rows. */
  @observable accessor reason: string | undefined;
  /** Nobody has asked for the last refresh: it shows nothing but what it brings. */
  @observable accessor isQuiet = false;
  /** The user has not scrolled on; `PagedListView` tells it. */
  isAtTop = true;

  /** After a refresh that has not succeeded yet there is no further page, whatever is shown. */
  private nextPage = 1;
  private awaited: Operation<unknown> | undefined;

  constructor(
    private readonly store: BasePageStore,
    private readonly options: PagedListOptions<Row>,
  ) {
    whenSeenAgain(store, () => this.lookAgain());
    whenReturned(store, () => this.isAtTop || this.begin());
  }

  readonly keyOf = (row: Row) => this.options.keyOf(row);

  /** Shows what is known already until the first page is there. */
  @action beginWith(known: readonly Row[] = []): void {
    this.rows = known;
    this.begin();
  }

  refresh(): void {
    this.begin();
  }

  /** There may be news. Whoever has scrolled on is to find their place again. */
  @actionBound lookAgain(): void {
    if (this.awaited && (this.isAtTop || this.hasFailed)) {
      this.begin(this.isQuiet || this.state !== 'refreshing');
    } else if (this.state === 'brokenOff') {
      this.loadMore();
    }
  }

  /** Asks again for what could not be had, if there is such. */
  retry(): void {
    if (this.hasFailed) {
      this.begin();
    } else if (this.state === 'brokenOff') {
      this.loadMore();
    }
  }

  @action protected begin(isQuiet = false): void {
    this.isQuiet = isQuiet;
    this.nextPage = 1;
    this.state = 'refreshing';
    this.hasFailed = false;
    this.ask();
  }

  @action loadMore(): void {
    if ((this.state === 'idle' || this.state === 'brokenOff') && this.nextPage > 1) {
      this.state = 'loadingMore';
      this.ask();
    }
  }

  private async ask() {
    const { ask, pageSize = 20 } = this.options;
    const page = this.nextPage;
    const question = ask(page, pageSize);
    this.awaited = question;
    await question;
    if (this.awaited === question) {
      await this.store.request(question, {
        take: (rows) => this.take(page, rows ?? []),
        onFailure: ({ displayMessage }) => {
          this.state = page === 1 ? 'idle' : 'brokenOff';
          this.hasFailed = page === 1;
          this.reason = displayMessage || undefined;
        },
        // Until the first page has come, the view itself says that it has not.
        isAsked: false,
        isShown: this.isQuiet || this.rows.length === 0 || !this.isKnown,
      });
    }
  }

  private take(page: number, received: readonly Row[]) {
    const before = page === 1 ? [] : this.rows;
    const [newest] = this.rows;
    this.rows = this.withoutRepeats([...before, ...received]);
    this.nextPage = page + 1;
    this.state = 'idle';
    if (page === 1) {
      const [first] = this.rows;
      if (this.isKnown && first && !(newest && this.keyOf(newest) === this.keyOf(first))) {
        this.options.onNews?.();
      }
      this.isKnown = true;
      this.isAtTop ||= !this.isQuiet;
      this.options.onRefreshed?.(this.rows);
    } else if (received.length === 0) {
      // A short page need not be the last: rows that the app doesn't know have been left out.
      this.state = 'ended';
    } else if (this.rows.length === before.length) {
      this.loadMore();
    }
  }

  /** New rows at the cloud push old ones on to the next page, where they come again. */
  private withoutRepeats(rows: readonly Row[]): readonly Row[] {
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
