import { clearCache } from '@orsel/foundation/session/clearCache';
import { cardFor } from '@orsel/testing/cardFor';
import { openStore } from '@orsel/testing/openStore';
import { robinAtHome } from '@orsel/testing/robinAtHome';
import { faults } from '@simulator/cloud/Faults';
import { simulatedWorld } from '@simulator/testing';
import { when } from 'mobx';
import { GeneralLockDeviceDynamicPageStore } from './GeneralLockDeviceDynamicPageStore';

const simulated = simulatedWorld();

afterEach(clearCache);

async function open() {
  const { home, user } = robinAtHome(simulated.world);
  const lockInfo = await cardFor(user, home.deviceId);
  const store = new GeneralLockDeviceDynamicPageStore({ lockInfo });
  const { close } = openStore(store);
  const { operateRecords: list } = store;
  const settled = () => when(() => list.state === 'idle' || list.state === 'ended');
  await settled();
  return { home, list, settled, close };
}

test('the records go on to the last one, each of them once, while new ones come', async () => {
  const { home, list, settled, close } = await open();
  const known = home.operateRecords.map(({ id }) => id);
  while (list.state !== 'ended') {
    home.record(1, {});
    list.loadMore();
    await settled();
  }
  expect(list.rows.map(({ id }) => id)).toEqual(known);
  close();
});

test('a chosen day shows nothing else, until the list is pulled down', async () => {
  const { list, settled, close } = await open();
  const dayOf = (seconds: number) => new Date(seconds * 1000).toDateString();
  const days = () => new Set(list.rows.map(({ time }) => dayOf(time)));
  expect(days().size).toBeGreaterThan(1);

  list.loadMore();
  const [, second] = days();
  const fault = { code: 7, times: 1 };
  faults(simulated.world).set('GENERAL_LOCK_GET_OPERATE_RECORD_BY_DATE', fault);
  list.showDay(new Date(`${second} 12:00`));
  await settled();
  expect([...days()]).toEqual([]);
  list.retry();
  await settled();
  expect([...days()]).toEqual([second]);

  list.refresh();
  await settled();
  expect(days().size).toBeGreaterThan(1);
  close();
});
