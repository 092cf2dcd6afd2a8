import type { ResultStore } from '@orsel/foundation/results/Receiver';
import { action, observable, observableRef, runInAction } from 'mobx';

interface PagedListOptions<Row> {
  /** Asks a controller for a page, from 1 on, and has it report to `to`. */
  ask: (to: ResultStore, page: number, pageSize: number) => void;
  /** What tells a row from all others. A row without it is kept however often it comes. */
  keyOf: (row: Row) => string | undefined;
  pageSize?: number;
  /** Runs when a refresh has brought its rows. */
  onRefreshed?: (rows: readonly Row[]) => void;
}

/** The list's store, which also hears every answer that counts. */
interface Owner extends ResultStore {
  readonly hasEnded: boolean;
}

/**
 * Rows that the cloud gives page by page. Each answer belongs to the page that was asked for: a
 * refresh makes the answers to all earlier requests void, and one further page loads at a time.
 */
export class PagedList<Row> {
  @observableRef accessor rows: readonly Row[] = [];
  @observable accessor state: 'refreshing' | 'idle' | 'loadingMore' | 'ended' = 'refreshing';

  /** The last refresh has brought nothing, which doesn't say that there is nothing. */
  @observable accessor hasFailed = false;

  /** After a refresh that has not succeeded yet there is no further page, whatever is shown. */
  private nextPage = 1;
  private awaited: ResultStore | undefined;

  constructor(
    private readonly owner: Owner,
    private readonly options: PagedListOptions<Row>,
  ) {}

  readonly keyOf = (row: Row) => this.options.keyOf(row);

  @action refresh(): void {
    this.nextPage = 1;
    this.state = 'refreshing';
    this.hasFailed = false;
    this.ask();
  }

  /** The network is back: what could not be had without it may come now. */
  refreshAfterFailure(): void {
    if (this.hasFailed) {
      this.refresh();
    }
  }

  @action loadMore(): void {
    if (this.state === 'idle' && this.nextPage > 1) {
      this.state = 'loadingMore';
      this.ask();
    }
  }

  private ask() {
    const { ask, pageSize = 20 } = this.options;
    const page = this.nextPage;
    const answer = (work: () => void) => {
      if (this.awaited === answers && !this.owner.hasEnded) {
        this.awaited = undefined;
        runInAction(work);
      }
    };
    const answers: ResultStore = {
      onFinish: (response) =>
        answer(() => {
          this.owner.onFinish(response);
          this.take(page, (response.getData() ?? []) as readonly Row[]);
        }),
      onError: (failure) =>
        answer(() => {
          this.owner.onError(failure);
          this.state = 'idle';
          this.hasFailed = page === 1;
        }),
    };
    this.awaited = answers;
    ask(answers, page, pageSize);
  }

  private take(page: number, received: readonly Row[]) {
    const before = page === 1 ? [] : this.rows;
    this.rows = this.withoutRepeats([...before, ...received]);
    this.nextPage = page + 1;
    this.state = 'idle';
    if (page === 1) {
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
