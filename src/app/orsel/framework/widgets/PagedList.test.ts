import { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Outcome } from '@orsel/foundation/results/Outcome';
import { openStore } from '@orsel/testing/openStore';
import { runInAction } from 'mobx';
import { BasePageStore } from '../BasePageStore';
import { PagedList } from './PagedList';

class ListStore extends BasePageStore {
  readonly name = 'ListStore';
}

/** A list in pages of two, whose requests are answered by hand and in any order. */
function open() {
  const requests: { page: number; end: (outcome: Outcome<readonly string[]>) => void }[] = [];
  const store = new ListStore();
  const { close, toast } = openStore(store);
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
    close,
    toast,
    onRefreshed,
    asked: () => requests.map(({ page }) => page),
    answer: (request: number, ...rows: string[]) => end(request, { data: rows }),
    fail: (request: number) => end(request, { failure: new BaseException(500, 'No luck') }),
  };
}

test('pages follow one another until one is empty, and a row that comes again is dropped', async () => {
  const { list, asked, answer } = open();
  list.refresh();
  list.loadMore();
  expect(asked()).toEqual([1]);

  await answer(0, 'a');
  expect(list.state).toBe('idle');
  list.loadMore();
  list.loadMore();
  expect(asked()).toEqual([1, 2]);
  await answer(1, 'a', 'b');
  list.loadMore();
  await answer(2, 'c');
  list.loadMore();
  await answer(3);
  list.loadMore();
  expect(asked()).toEqual([1, 2, 3, 4]);
  expect([list.state, ...list.rows]).toEqual(['ended', 'a', 'b', 'c']);
});

test('a page that has nothing new is followed by the next one at once', async () => {
  const { list, asked, answer } = open();
  list.refresh();
  await answer(0, 'a', 'b');
  list.loadMore();
  await answer(1, 'a', 'b');
  expect(list.state).toBe('loadingMore');
  await answer(2, 'b', 'c');
  expect(asked()).toEqual([1, 2, 3]);
  expect([list.state, ...list.rows]).toEqual(['idle', 'a', 'b', 'c']);
});

test('a refresh makes void what was asked before it, whichever answer comes first', async () => {
  const { list, toast, onRefreshed, asked, answer, fail } = open();
  list.refresh();
  await answer(0, 'a', 'b');
  list.loadMore();
  list.refresh();
  await answer(1, 'c', 'd');
  expect([list.state, ...list.rows]).toEqual(['refreshing', 'a', 'b']);

  list.refresh();
  await answer(3, 'new', 'a');
  await answer(2, 'old');
  await fail(2);
  expect([list.state, ...list.rows]).toEqual(['idle', 'new', 'a']);
  expect(onRefreshed).toHaveBeenCalledTimes(2);
  expect(toast()).toBeUndefined();
  list.loadMore();
  expect(asked()).toEqual([1, 2, 1, 1, 2]);
});

test('a failure keeps the rows; a further page is asked for again, but not after a failed refresh', async () => {
  const { list, toast, asked, answer, fail } = open();
  list.refresh();
  await answer(0, 'a', 'b');
  list.loadMore();
  await fail(1);
  expect(list.state).toBe('loadMoreFailed');
  list.loadMore();
  expect(asked()).toEqual([1, 2, 2]);
  list.refresh();
  await fail(3);
  list.loadMore();
  expect(asked()).toEqual([1, 2, 2, 1]);
  expect([list.state, ...list.rows]).toEqual(['idle', 'a', 'b']);
  expect(toast()).toBe('No luck');
});

test('what could not be had is asked for again when the network is back', async () => {
  const { store, list, toast, asked, answer, fail } = open();
  const reconnect = () => {
    for (const isNetwork of [false, true]) {
      runInAction(() => {
        store.isNetwork = isNetwork;
      });
    }
  };
  list.refresh();
  await fail(0);
  // The empty list says why; no toast does.
  expect([list.hasFailed, list.errorMessage, toast()]).toEqual([true, 'No luck', undefined]);
  reconnect();
  await answer(1, 'a');
  expect([list.hasFailed, ...list.rows]).toEqual([false, 'a']);
  list.isAtTop = false;
  reconnect();
  list.loadMore();
  await fail(2);
  reconnect();
  expect(asked()).toEqual([1, 1, 2, 2]);
});

test('an answer after the screen has gone changes nothing', async () => {
  const { list, close, onRefreshed, answer } = open();
  list.refresh();
  close();
  await answer(0, 'a');
  expect(list.rows).toEqual([]);
  expect(onRefreshed).not.toHaveBeenCalled();
});

test('news joins the rows without a word, and whoever has scrolled meanwhile keeps their place', async () => {
  const { list, toast, asked, answer, fail } = open();
  const shown = () => [list.state, ...list.rows];
  list.refreshSilently();
  expect(asked()).toEqual([]);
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
  expect([asked(), toast(), list.rows[0]]).toEqual([[1, 2, 1, 1, 1], undefined, 'news']);

  // More than a page of them, and then nearly all have been deleted.
  list.isAtTop = true;
  list.refreshSilently();
  await answer(5, 'x', 'y');
  expect(shown()).toEqual(['idle', 'x', 'y']);
  list.refreshSilently();
  await answer(6, 'x');
  expect(shown()).toEqual(['idle', 'x']);
});

test('news leave the rows that are as before, so that they are not drawn anew', async () => {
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

test('a list that was left open overnight begins anew as soon as it is seen', async () => {
  const { store, list, asked, answer } = open();
  const turn = (state: { appStateActive?: boolean; isFocused?: boolean }) =>
    runInAction(() => Object.assign(store, state));
  const leaveFor = (time: number) => {
    turn({ appStateActive: false });
    jest.spyOn(Date, 'now').mockReturnValue(Date.now() + time);
    turn({ appStateActive: true });
  };
  list.refresh();
  await answer(0, 'evening');
  list.isAtTop = false;
  leaveFor(60_000);
  turn({ isFocused: false });
  leaveFor(10 * 3_600_000);
  expect(asked()).toEqual([1]);
  turn({ isFocused: true });
  await answer(1, 'night', 'evening');
  expect([asked(), list.rows]).toEqual([
    [1, 1],
    ['night', 'evening'],
  ]);
});
