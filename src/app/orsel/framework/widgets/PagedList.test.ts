import { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Outcome } from '@orsel/foundation/results/Outcome';
import { openStore } from '@orsel/testing/openStore';
import { runInAction } from 'mobx';
import { BasePageStore } from '../BasePageStore';
import { PagedList } from './PagedList';

class ListStore extends BasePageStore {
  readonly name = 'ListStore';
}

/** Opens a list with two rows per page. The test answers the requests by index, in any order. */
function open() {
  const requests: { page: number; end: (outcome: Outcome<readonly string[]>) => void }[] = [];
  const store = new ListStore();
  const { unmount, toast } = openStore(store);
  const onRefreshed = jest.fn();
  const list = new PagedList<string>(store, {
    fetch: (page) => new Promise((end) => requests.push({ page, end })),
    keyOf: (row) => row,
    pageSize: 2,
    onRefreshed,
  });
  const end = async (request: number, outcome: Outcome<readonly string[]>) => {
    requests[request]?.end(outcome);
    await new Promise(setImmediate);
  };
  return {
    store,
    list,
    close: unmount,
    toast,
    onRefreshed,
    requestedPages: () => requests.map(({ page }) => page),
    answer: (request: number, ...rows: string[]) => end(request, { data: rows }),
    fail: (request: number) => end(request, { failure: new BaseException(500, 'No luck') }),
  };
}

test('loads pages until one is empty, and drops repeated rows', async () => {
  const { list, requestedPages, answer } = open();
  list.refresh();
  list.loadMore();
  expect(requestedPages()).toEqual([1]);

  await answer(0, 'a');
  expect(list.state).toBe('idle');
  list.loadMore();
  list.loadMore();
  expect(requestedPages()).toEqual([1, 2]);
  await answer(1, 'a', 'b');
  list.loadMore();
  await answer(2, 'c');
  list.loadMore();
  await answer(3);
  list.loadMore();
  expect(requestedPages()).toEqual([1, 2, 3, 4]);
  expect([list.state, ...list.rows]).toEqual(['ended', 'a', 'b', 'c']);
});

test('loads the next page immediately if a page contains only known rows', async () => {
  const { list, requestedPages, answer } = open();
  list.refresh();
  await answer(0, 'a', 'b');
  list.loadMore();
  await answer(1, 'a', 'b');
  expect(list.state).toBe('loadingMore');
  await answer(2, 'b', 'c');
  expect(requestedPages()).toEqual([1, 2, 3]);
  expect([list.state, ...list.rows]).toEqual(['idle', 'a', 'b', 'c']);
});

test('ignores responses to older requests after a refresh', async () => {
  const { list, toast, onRefreshed, requestedPages, answer, fail } = open();
  list.refresh();
  await answer(0, 'a', 'b');
  list.loadMore();
  list.refresh();
  await answer(1, 'c', 'd');
  expect([list.state, ...list.rows]).toEqual(['refreshing', 'a', 'b']);

  list.refresh();
  list.refresh();
  await answer(4, 'new', 'a');
  await answer(2, 'old');
  await fail(3);
  expect([list.state, ...list.rows]).toEqual(['idle', 'new', 'a']);
  expect(onRefreshed).toHaveBeenCalledTimes(2);
  expect(toast()).toBeUndefined();
  list.loadMore();
  expect(requestedPages()).toEqual([1, 2, 1, 1, 1, 2]);
});

test('keeps its rows after a failure, and loads no further pages after a failed refresh', async () => {
  const { list, toast, requestedPages, answer, fail } = open();
  list.refresh();
  await answer(0, 'a', 'b');
  list.loadMore();
  await fail(1);
  expect(list.state).toBe('loadMoreFailed');
  list.loadMore();
  expect(requestedPages()).toEqual([1, 2, 2]);
  list.refresh();
  await fail(3);
  list.loadMore();
  expect(requestedPages()).toEqual([1, 2, 2, 1]);
  expect([list.state, ...list.rows]).toEqual(['idle', 'a', 'b']);
  expect(toast()).toBe('No luck');
});

test('retries a failed request when the network is back', async () => {
  const { store, list, toast, requestedPages, answer, fail } = open();
  const reconnect = () => {
    for (const isNetwork of [false, true]) {
      runInAction(() => {
        store.isNetwork = isNetwork;
      });
    }
  };
  list.refresh();
  await fail(0);
  // The empty list shows the reason, so there is no toast.
  expect([list.hasFailed, list.errorMessage, toast()]).toEqual([true, 'No luck', undefined]);
  reconnect();
  await answer(1, 'a');
  expect([list.hasFailed, ...list.rows]).toEqual([false, 'a']);
  // The user has scrolled down, so reconnecting loads no new rows. It only repeats a failed request.
  list.isAtTop = false;
  reconnect();
  list.loadMore();
  await fail(2);
  reconnect();
  expect(requestedPages()).toEqual([1, 1, 2, 2]);
});

test('ignores responses after the screen has closed', async () => {
  const { list, close, onRefreshed, answer } = open();
  list.refresh();
  close();
  await answer(0, 'a');
  expect(list.rows).toEqual([]);
  expect(onRefreshed).not.toHaveBeenCalled();
});

test('merges new rows silently, and keeps the scroll position', async () => {
  const { list, toast, requestedPages, answer, fail } = open();
  const shown = () => [list.state, ...list.rows];
  list.refreshSilently();
  expect(requestedPages()).toEqual([]);
  list.refresh();
  await answer(0, 'a', 'b');
  list.loadMore();
  await answer(1, 'c', 'd');
  list.refreshSilently();
  expect(list.state).toBe('idle');
  await answer(2, 'news', 'a');
  expect(shown()).toEqual(['idle', 'news', 'a', 'b', 'c', 'd']);
  list.refreshSilently();
  await fail(3);
  list.refreshSilently();
  list.isAtTop = false;
  await answer(4, 'later', 'news');
  list.refreshSilently();
  expect([requestedPages(), toast(), list.rows[0]]).toEqual([[1, 2, 1, 1, 1], undefined, 'news']);

  // The old rows are dropped in two cases. If all rows of the first page are new, there may be others between
  // them and the old ones. If the page isn't full, the old rows may have been deleted.
  list.isAtTop = true;
  list.refreshSilently();
  await answer(5, 'x', 'y');
  expect(shown()).toEqual(['idle', 'x', 'y']);
  list.refreshSilently();
  await answer(6, 'x');
  expect(shown()).toEqual(['idle', 'x']);
});

test("reuses unchanged row objects, so that they don't re-render", async () => {
  const { store } = open();
  const answers = [
    ['b', 'a'],
    ['c', 'b, with a picture', 'a'],
  ].map((texts) => texts.map((text) => ({ text, key: text.charAt(0) })));
  const list = new PagedList<{ key: string; text: string }>(store, {
    fetch: async () => ({ data: answers.shift() }),
    keyOf: ({ key }) => key,
  });
  list.refresh();
  await new Promise(setImmediate);
  const [, a] = list.rows;
  list.refreshSilently();
  await new Promise(setImmediate);
  expect(list.rows.map(({ text }) => text)).toEqual(['c', 'b, with a picture', 'a']);
  expect(list.rows[2]).toBe(a);
});

test('reloads when the user returns after a long absence', async () => {
  const { store, list, requestedPages, answer } = open();
  const setVisibility = (state: { appStateActive?: boolean; isFocused?: boolean }) =>
    runInAction(() => Object.assign(store, state));
  const leaveFor = (time: number) => {
    setVisibility({ appStateActive: false });
    jest.spyOn(Date, 'now').mockReturnValue(Date.now() + time);
    setVisibility({ appStateActive: true });
  };
  list.refresh();
  await answer(0, 'evening');
  list.isAtTop = false;
  leaveFor(60_000);
  setVisibility({ isFocused: false });
  leaveFor(10 * 3_600_000);
  expect(requestedPages()).toEqual([1]);
  setVisibility({ isFocused: true });
  await answer(1, 'night', 'evening');
  expect([requestedPages(), list.rows]).toEqual([
    [1, 1],
    ['night', 'evening'],
  ]);
});
