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
  const { close } = openStore(store);
  const questions: ((outcome: Outcome<string>) => void)[] = [];
  const heard: string[] = [];
  const poll = new Poll<string>(store, {
    fetch: () => new Promise((resolve) => questions.push(resolve)),
    onSuccess: (answer) => heard.push(answer),
    onFailure: ({ code }) => heard.push(`failure ${code}`),
    intervalMs: 3000,
    ...options,
  });
  const answer = async (outcome: Outcome<string>) => {
    questions.at(-1)?.(outcome);
    await new Promise(setImmediate);
  };
  return {
    store,
    close,
    poll,
    heard,
    asked: () => questions.length,
    answer: (data: string) => answer({ data }),
    fail: (code: number) => answer({ failure: new BaseException(code, `trouble ${code}`) }),
  };
}

const passes = (milliseconds: number) => jest.advanceTimersByTime(milliseconds);

test('a slow cloud has one question at a time, and a pause after each answer', async () => {
  const { poll, asked, answer, heard, close } = open();
  poll.start();
  passes(60_000);
  expect(asked()).toBe(1);
  poll.start();
  poll.start();
  expect(asked()).toBe(1);
  await answer('old');
  // Somebody wanted to know it newer.
  expect(asked()).toBe(2);
  await answer('new');
  passes(2999);
  expect(asked()).toBe(2);
  passes(1);
  expect(asked()).toBe(3);

  poll.stop();
  await answer('given up');
  passes(9000);
  poll.start();
  close();
  await answer('too late');
  passes(9000);
  expect([asked(), heard]).toEqual([4, ['old', 'new']]);
});

test('a screen that is open for hours keeps nothing of each question', async () => {
  const { store, poll, answer, close } = open();
  const kept = () => (Reflect.get(store, 'cleanups') as Set<unknown>).size;
  poll.start();
  await answer('first');
  const before = kept();
  for (const later of ['second', 'third']) {
    passes(3000);
    await answer(later);
  }
  expect(kept()).toBe(before);
  close();
});

test('nobody is asked for a screen that nobody sees', async () => {
  const { store, poll, asked, answer, close } = open();
  const show = (isInFront: boolean) =>
    runInAction(() => {
      store.isFocused = isInFront;
    });
  poll.start();
  await answer('seen');
  show(false);
  passes(9000);
  expect(asked()).toBe(1);
  show(true);
  expect(asked()).toBe(2);
  close();
});

test('only a user who has asked hears of a failure, once', async () => {
  const { poll, heard, fail, answer, asked, close } = open({ shouldStopOnSuccess: true });
  const told = jest.spyOn(toasts, 'show');
  poll.start();
  await fail(1);
  poll.refresh();
  await fail(2);
  passes(3000);
  await fail(3);
  expect(told.mock.calls.map(([text]) => text)).toEqual(['trouble 2']);

  passes(3000);
  await answer('at last');
  passes(9000);
  expect(asked()).toBe(4);
  expect(heard).toEqual(['failure 1', 'failure 2', 'failure 3', 'at last']);
  close();
});

test('without a network the reason is there before any answer', async () => {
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
