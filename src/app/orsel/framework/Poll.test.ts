import { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Outcome } from '@orsel/foundation/results/Outcome';
import { strings } from '@orsel/i18n/strings';
import { freezeTime } from '@orsel/testing/fakeTime';
import { openStore } from '@orsel/testing/openStore';
import { runInAction } from 'mobx';
import { BasePageStore } from './BasePageStore';
import { toasts } from './hud/toasts';
import { Poll } from './Poll';

class DoorPageStore extends BasePageStore {
  readonly name = 'DoorPageStore';
}

beforeEach(freezeTime);
afterEach(() => jest.useRealTimers());

function open(options: { shouldStopOnSuccess?: boolean } = {}) {
  const store = new DoorPageStore();
  const { unmount } = openStore(store);
  const resolvers: ((outcome: Outcome<string>) => void)[] = [];
  const received: string[] = [];
  const poll = new Poll<string>(store, {
    fetch: () => new Promise((resolve) => resolvers.push(resolve)),
    onSuccess: (answer) => received.push(answer),
    onFailure: ({ code }) => received.push(`failure ${code}`),
    intervalMs: 3000,
    ...options,
  });
  const answer = async (outcome: Outcome<string>) => {
    resolvers.at(-1)?.(outcome);
    await new Promise(setImmediate);
  };
  return {
    store,
    close: unmount,
    poll,
    received,
    requestCount: () => resolvers.length,
    answer: (data: string) => answer({ data }),
    fail: (code: number) => answer({ failure: new BaseException(code, `trouble ${code}`) }),
  };
}

const advance = (milliseconds: number) => jest.advanceTimersByTime(milliseconds);

test('sends one request at a time, and pauses after each response', async () => {
  const { poll, requestCount, answer, received, close } = open();
  poll.start();
  advance(60_000);
  expect(requestCount()).toBe(1);
  poll.start();
  poll.start();
  expect(requestCount()).toBe(1);
  await answer('old');
  // `start` was called again while the first request was pending.
  expect(requestCount()).toBe(2);
  await answer('new');
  advance(2999);
  expect(requestCount()).toBe(2);
  advance(1);
  expect(requestCount()).toBe(3);

  poll.stop();
  await answer('given up');
  advance(9000);
  poll.start();
  close();
  await answer('too late');
  advance(9000);
  expect([requestCount(), received]).toEqual([4, ['old', 'new']]);
});

test("doesn't leak memory while a screen is open for hours", async () => {
  const { store, poll, answer, close } = open();
  const countCleanups = () => (Reflect.get(store, 'cleanups') as Set<unknown>).size;
  poll.start();
  await answer('first');
  const before = countCleanups();
  for (const later of ['second', 'third']) {
    advance(3000);
    await answer(later);
  }
  expect(countCleanups()).toBe(before);
  close();
});

test("pauses while the screen isn't visible", async () => {
  const { store, poll, requestCount, answer, close } = open();
  const setFocused = (isFocused: boolean) =>
    runInAction(() => {
      store.isFocused = isFocused;
    });
  poll.start();
  await answer('seen');
  setFocused(false);
  advance(9000);
  expect(requestCount()).toBe(1);
  setFocused(true);
  expect(requestCount()).toBe(2);
  close();
});

test('shows a failure only once, and only if the user has requested the data', async () => {
  const { poll, received, fail, answer, requestCount, close } = open({ shouldStopOnSuccess: true });
  const showToast = jest.spyOn(toasts, 'show');
  poll.start();
  await fail(1);
  poll.refresh();
  await fail(2);
  advance(3000);
  await fail(3);
  expect(showToast.mock.calls.map(([text]) => text)).toEqual(['trouble 2']);

  advance(3000);
  await answer('at last');
  advance(9000);
  expect(requestCount()).toBe(4);
  expect(received).toEqual(['failure 1', 'failure 2', 'failure 3', 'at last']);
  close();
});

test('reports a missing network before any response', async () => {
  const { store, poll, fail, close } = open();
  poll.start();
  expect(poll.errorMessage).toBeUndefined();
  runInAction(() => {
    store.isNetwork = false;
  });
  expect(poll.errorMessage).toBe(strings('errorMessage.networkError'));
  runInAction(() => {
    store.isNetwork = true;
  });
  await fail(7);
  expect(poll.errorMessage).toBe('trouble 7');
  close();
});
