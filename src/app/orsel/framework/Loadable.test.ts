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

/** Questions that are answered by hand, in any order. */
function questions<Data>() {
  const asked: ((outcome: Outcome<Data>) => void)[] = [];
  const answer = async (question: number, outcome: Outcome<Data>) => {
    asked[question]?.(outcome);
    await new Promise(setImmediate);
  };
  return {
    asked,
    ask: () => new Promise<Outcome<Data>>((end) => asked.push(end)),
    give: (question: number, data: Data) => answer(question, { data }),
    fail: (question: number) => answer(question, { failure: new BaseException(500, 'No luck') }),
  };
}

function reconnect(store: BasePageStore) {
  for (const isNetwork of [false, true]) {
    runInAction(() => {
      store.isNetwork = isNetwork;
    });
  }
}

test('what could not be fetched comes when the network is back, and stays until there is a newer one', async () => {
  const store = new PageStore();
  const { toast, close } = openStore(store);
  const { asked, ask, give, fail } = questions<string>();
  const name = new Loadable(store, ask);
  name.load();
  await fail(0);
  expect([name.state, name.value, toast()]).toEqual(['failed', undefined, 'No luck']);
  reconnect(store);
  expect(name.state).toBe('loading');
  await give(1, 'Front door');
  reconnect(store);
  expect(asked).toHaveLength(2);

  name.load();
  name.load();
  await give(3, 'Back door');
  await give(2, 'Too late');
  expect([name.state, name.value]).toEqual(['ready', 'Back door']);
  name.load();
  await fail(4);
  expect([name.state, name.value]).toEqual(['failed', 'Back door']);

  // Only who has asked for it hears of a failure then.
  toasts.show('', 0);
  name.load();
  await fail(5);
  expect(toast()).not.toBe('No luck');
  name.refresh();
  await fail(6);
  expect(toast()).toBe('No luck');
  close();
  reconnect(store);
  expect(asked).toHaveLength(7);
});

test('what others may change is asked for once when the network is back, failed or not', async () => {
  const store = new PageStore();
  openStore(store);
  const { asked, ask, give, fail } = questions<string>();
  const name = new Loadable(store, ask);
  name.refreshOnReturn();
  name.load();
  await fail(0);
  reconnect(store);
  expect(asked).toHaveLength(2);
  await give(1, 'Front door');
  reconnect(store);
  expect(asked).toHaveLength(3);
});

test('a setting shows what is on its way, and goes back when the device does not take it', async () => {
  const store = new PageStore();
  const { toast, close } = openStore(store);
  const { asked, ask, give, fail } = questions<void>();
  const volume = new Setting<number>(store, { change: ask });
  volume.setConfirmed(1);
  volume.request(1);
  expect(asked).toHaveLength(0);

  // Whoever changes their mind gets what they want last, whatever becomes of the first.
  for (const wish of [2, 4, 3]) {
    volume.request(wish);
  }
  expect([volume.value, volume.isPending, asked.length]).toEqual([3, true, 1]);
  await fail(0);
  expect([volume.value, volume.isPending, asked.length]).toEqual([3, true, 2]);
  expect(toast()).toBe('No luck');
  await fail(1);
  expect([volume.value, volume.isPending, volume.hasFailed]).toEqual([1, false, true]);

  volume.request(3);
  await give(2, undefined);
  expect([volume.value, volume.isPending, volume.hasFailed]).toEqual([3, false, false]);
  close();
});
