/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import type { PagedList } from '@orsel/framework/widgets/PagedList';
import { openScreen } from '@orsel/testing/openScreen';
import { openStore } from '@orsel/testing/openStore';
import { signInAndLoadCard } from '@orsel/testing/signInAndLoadCard';
import { waitUntil } from '@orsel/testing/waitUntil';
import { simulatedWorld } from '@simulator/testing';
import { screen } from '@testing-library/react';
import { D1UnlockRecordPage } from './D1UnlockRecordPage';
import { D1UnlockRecordPageStore } from './D1UnlockRecordPageStore';
import { UnlockRecordPageStore } from './UnlockRecordPageStore';

const simulated = simulatedWorld();
const count = 45;
const times = Array.from({ length: count }, (_, index) => 1_700_000_000 - index * 5000);

async function setUpD1Lock() {
  const { world } = simulated;
  const lock = world.d1Lock({ password: '246810' });
  const account = world.account('13800000001').addDevices(lock);
  return {
    lock,
    lockInfo: await signInAndLoadCard(world.signIn(account), lock.cardRow().deviceId),
  };
}

async function setUpTolvinLock() {
  const { world } = simulated;
  const lock = world.lock();
  const account = world.account('13800000001').addDevices(lock);
  return {
    lock,
    lockInfo: await signInAndLoadCard(world.signIn(account), lock.cardRow().deviceId),
  };
}

/** Loads all pages. The result lacks the new record, because `addRecord` runs after the first page. */
async function readAll<Row>(
  list: PagedList<Row>,
  timeOf: (row: Row) => number,
  addRecord: () => void,
) {
  await waitUntil(() => list.state === 'idle');
  addRecord();
  while (list.state !== 'ended') {
    list.loadMore();
    await waitUntil(() => list.state !== 'loadingMore');
  }
  return list.rows.map(timeOf);
}

test('loads each record of a Tolvin lock once, even if a new record shifts the pages', async () => {
  const { lock, lockInfo } = await setUpTolvinLock();
  const record = {
    keyType: 4,
    operationType: 0,
    userId: 1,
    keyDisplayName: '',
    currentUser: false,
  };
  lock.unlocks = times.map((time, logId) => ({ ...record, logId, time }));
  const store = new UnlockRecordPageStore(lockInfo);
  const { unmount } = openStore(store);
  const addRecord = () => {
    lock.unlocks = [{ ...record, logId: count, time: times[0] ?? 0 }, ...lock.unlocks];
  };
  expect(await readAll(store.records, ({ time }) => time, addRecord)).toEqual(times);
  unmount();
});

test('loads each record of a D1 lock once, even if a new record shifts the pages', async () => {
  const { lock, lockInfo } = await setUpD1Lock();
  lock.unlocks = times.map((openTime) => ({ openTime, type: 1, lockUid: 1, displayName: '' }));
  const store = new D1UnlockRecordPageStore({ lockInfo });
  const { unmount } = openStore(store);
  const addRecord = () => lock.open({ type: 1, displayName: '' });
  expect(await readAll(store.unlocks, ({ openTime }) => openTime, addRecord)).toEqual(times);
  unmount();
});

test('returns to the home screen when the user loses access to the lock', async () => {
  const { lock, lockInfo } = await setUpD1Lock();
  const store = new D1UnlockRecordPageStore({ lockInfo });
  const { navigationCalls, unmount } = openStore(store);
  await waitUntil(() => store.unlocks.hasLoaded);
  simulated.world.account('13800000001').removeDevice(lock.serial);
  store.unlocks.refreshSilently();
  await waitUntil(() => navigationCalls.length > 0);
  expect(navigationCalls).toEqual([['reset', ['mainPage']]]);
  unmount();
});

test('shows the unlock records and alarms of a D1 lock', async () => {
  const { lock, lockInfo } = await setUpD1Lock();
  const record = { openTime: 1_700_000_000, lockUid: 3, displayName: '' };
  // Opened with a phone (用户), a temporary password (访客) and a finger (用户3).
  lock.unlocks = [5, 9, 1].map((type) => ({ ...record, type }));
  // This alarm type has no text of its own. At level 1, it is shown as a frozen lock (智能锁已冻结).
  lock.alarms = [
    { triggerTime: 1_700_000_000, importanceLevel: 1, alarmType: 7 },
    { triggerTime: 1_700_000_000, importanceLevel: 2, alarmType: 7 },
  ];
  const { press, waitForText } = openScreen(D1UnlockRecordPage, { lockInfo, hasUnread: true });
  await waitForText('访客');
  await waitForText('用户');
  await waitForText('用户3');
  // The three records share one heading with their date.
  expect(await screen.findAllByRole('heading')).toHaveLength(1);
  await press(/^报警记录/);
  await waitForText('智能锁已冻结');
});
