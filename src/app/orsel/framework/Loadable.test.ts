import { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Outcome } from '@orsel/foundation/results/Outcome';
import { openStore } from '@orsel/testing/openStore';
import { runInAction } from 'mobx';
import { BasePageStore } from './BasePageStore';
import { toasts } from './hud/toasts';
import { Loadable } from './Loadable';
import { Setting } from './Setting';

class PageStore extends BasePageStore {
  readonly name = 'PageStore';
}

/** Requests that the test answers by hand, in any order. */
function createRequests<Data>() {
  const resolvers: ((outcome: Outcome<Data>) => void)[] = [];
  const answer = async (index: number, outcome: Outcome<Data>) => {
    resolvers[index]?.(outcome);
    await new Promise(setImmediate);
  };
  return {
    resolvers,
    fetch: () => new Promise<Outcome<Data>>((resolve) => resolvers.push(resolve)),
    succeed: (index: number, data: Data) => answer(index, { data }),
    fail: (index: number) => answer(index, { failure: new BaseException(500, 'No luck') }),
  };
}

function reconnect(store: BasePageStore) {
  for (const isNetwork of [false, true]) {
    runInAction(() => {
      store.isNetwork = isNetwork;
    });
  }
}

test('retries a failed load when the network is back, and keeps the old value while reloading', async () => {
  const store = new PageStore();
  const { toast, unmount } = openStore(store);
  const { resolvers, fetch, succeed, fail } = createRequests<string>();
  const name = new Loadable(store, fetch);
  name.load();
  await fail(0);
  expect([name.state, name.value, toast()]).toEqual(['failed', undefined, 'No luck']);
  reconnect(store);
  expect(name.state).toBe('loading');
  await succeed(1, 'Front door');
  reconnect(store);
  expect(resolvers).toHaveLength(2);

  name.load();
  name.load();
  await succeed(3, 'Back door');
  await succeed(2, 'Too late');
  expect([name.state, name.value]).toEqual(['ready', 'Back door']);
  name.load();
  await fail(4);
  expect([name.state, name.value]).toEqual(['failed', 'Back door']);

  // Removes the toast of the first failure.
  toasts.show('', 0);
  name.load();
  await fail(5);
  expect(toast()).not.toBe('No luck');
  name.refresh();
  await fail(6);
  expect(toast()).toBe('No luck');
  unmount();
  reconnect(store);
  expect(resolvers).toHaveLength(7);
});

test('with refreshOnReturn, reloads exactly once when the network is back', async () => {
  const store = new PageStore();
  openStore(store);
  const { resolvers, fetch, succeed, fail } = createRequests<string>();
  const name = new Loadable(store, fetch);
  name.refreshOnReturn();
  name.load();
  await fail(0);
  reconnect(store);
  expect(resolvers).toHaveLength(2);
  await succeed(1, 'Front door');
  reconnect(store);
  expect(resolvers).toHaveLength(3);
});

test('a setting shows the requested value while it is pending, and reverts if the device rejects it', async () => {
  const store = new PageStore();
  const { toast, unmount } = openStore(store);
  const { resolvers, fetch, succeed, fail } = createRequests<void>();
  const volume = new Setting<number>(store, { change: fetch });
  volume.setConfirmed(1);
  volume.request(1);
  expect(resolvers).toHaveLength(0);

  // The first value is sent at once. Of the values chosen in the meantime, only the last is sent.
  for (const value of [2, 4, 3]) {
    volume.request(value);
  }
  expect([volume.value, volume.isPending, resolvers.length]).toEqual([3, true, 1]);
  await fail(0);
  expect([volume.value, volume.isPending, resolvers.length]).toEqual([3, true, 2]);
  expect(toast()).toBe('No luck');
  await fail(1);
  expect([volume.value, volume.isPending, volume.hasFailed]).toEqual([1, false, true]);

  volume.request(3);
  await succeed(2, undefined);
  expect([volume.value, volume.isPending, volume.hasFailed]).toEqual([3, false, false]);
  unmount();
});
