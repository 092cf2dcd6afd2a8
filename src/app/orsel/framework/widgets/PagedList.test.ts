import { BaseException } from '@orsel/foundation/errors/BaseException';
import { BaseResponse } from '@orsel/foundation/results/BaseResponse';
import type { ResultStore } from '@orsel/foundation/results/Receiver';
import { PagedList } from './PagedList';

/** A list in pages of two, whose requests are answered by hand and in any order. */
function open() {
  const requests: { page: number; to: ResultStore }[] = [];
  const owner = { hasEnded: false, onFinish: jest.fn(), onError: jest.fn() };
  const onRefreshed = jest.fn();
  const list = new PagedList<string>(owner, {
    ask: (to, page) => requests.push({ page, to }),
    keyOf: (row) => row,
    pageSize: 2,
    onRefreshed,
  });
  return {
    list,
    owner,
    onRefreshed,
    asked: () => requests.map(({ page }) => page),
    answer: (request: number, ...rows: string[]) =>
      requests[request]?.to.onFinish(new BaseResponse(1, rows)),
    fail: (request: number) => requests[request]?.to.onError(new BaseException('500')),
  };
}

test('pages follow one another until one is empty, and a row that comes again is dropped', () => {
  const { list, asked, answer } = open();
  list.refresh();
  list.loadMore();
  expect(asked()).toEqual([1]);

  answer(0, 'a');
  expect(list.state).toBe('idle');
  list.loadMore();
  list.loadMore();
  expect(asked()).toEqual([1, 2]);
  answer(1, 'a', 'b');
  list.loadMore();
  answer(2, 'c');
  list.loadMore();
  answer(3);
  list.loadMore();
  expect(asked()).toEqual([1, 2, 3, 4]);
  expect([list.state, ...list.rows]).toEqual(['ended', 'a', 'b', 'c']);
});

test('a page that has nothing new is followed by the next one at once', () => {
  const { list, asked, answer } = open();
  list.refresh();
  answer(0, 'a', 'b');
  list.loadMore();
  answer(1, 'a', 'b');
  expect(list.state).toBe('loadingMore');
  answer(2, 'b', 'c');
  expect(asked()).toEqual([1, 2, 3]);
  expect([list.state, ...list.rows]).toEqual(['idle', 'a', 'b', 'c']);
});

test('a refresh makes void what was asked before it, whichever answer comes first', () => {
  const { list, owner, onRefreshed, asked, answer, fail } = open();
  list.refresh();
  answer(0, 'a', 'b');
  list.loadMore();
  list.refresh();
  answer(1, 'c', 'd');
  expect([list.state, ...list.rows]).toEqual(['refreshing', 'a', 'b']);

  list.refresh();
  answer(3, 'new', 'a');
  answer(2, 'old');
  fail(2);
  expect([list.state, ...list.rows]).toEqual(['idle', 'new', 'a']);
  expect(onRefreshed).toHaveBeenCalledTimes(2);
  expect(owner.onError).not.toHaveBeenCalled();
  list.loadMore();
  expect(asked()).toEqual([1, 2, 1, 1, 2]);
});

test('a failure keeps the rows; a further page is asked for again, but not after a failed refresh', () => {
  const { list, owner, asked, answer, fail } = open();
  list.refresh();
  answer(0, 'a', 'b');
  list.loadMore();
  fail(1);
  list.loadMore();
  expect(asked()).toEqual([1, 2, 2]);
  list.refresh();
  fail(3);
  list.loadMore();
  expect(asked()).toEqual([1, 2, 2, 1]);
  expect([list.state, ...list.rows]).toEqual(['idle', 'a', 'b']);
  expect(owner.onError).toHaveBeenCalledTimes(2);
});

test('what a refresh could not get is asked for again when the network is back', () => {
  const { list, asked, answer, fail } = open();
  list.refresh();
  fail(0);
  expect(list.hasFailed).toBe(true);
  list.refreshAfterFailure();
  answer(1, 'a');
  list.refreshAfterFailure();
  expect(asked()).toEqual([1, 1]);
  expect([list.hasFailed, ...list.rows]).toEqual([false, 'a']);
});

test('an answer after the screen has gone changes nothing', () => {
  const { list, owner, onRefreshed, answer } = open();
  list.refresh();
  owner.hasEnded = true;
  answer(0, 'a');
  expect(list.rows).toEqual([]);
  expect(onRefreshed).not.toHaveBeenCalled();
});
