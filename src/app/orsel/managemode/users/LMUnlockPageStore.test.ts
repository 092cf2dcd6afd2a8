import { enterManagementMode } from '@orsel/testing/enterManagementMode';
import { openStore } from '@orsel/testing/openStore';
import { waitUntil } from '@orsel/testing/waitUntil';
import { unlockWithFinger } from '@simulator/devices/lock/atDoor';
import { simulatedWorld } from '@simulator/testing';
import { LMUnlockPageStore } from './LMUnlockPageStore';

const simulated = simulatedWorld();

test('loads the whole log even if new records arrive, and offers a retry if clearing the log fails', async () => {
  const { lock } = await enterManagementMode(simulated.world, { model: 'Z6R' });
  const recordCount = lock.log.count;
  const store = new LMUnlockPageStore();
  const { popup, pressPopupButton, unmount } = openStore(store);
  const { records } = store;
  // The first two pages
  await waitUntil(() => records.rows.length === 20);
  unlockWithFinger(lock);
  while (records.state !== 'ended') {
    records.loadMore();
    await waitUntil(() => records.state !== 'loadingMore');
  }
  // The new record only appears after a refresh.
  expect(records.rows).toHaveLength(recordCount);

  lock.faults = { refuse: 'BLE_ERR_BIZ_SAVE_DATA_FAILED' };
  store.clear();
  pressPopupButton('确定');
  await waitUntil(() => popup()?.content === '清除开锁记录失败，是否重试？');
  pressPopupButton('重试');
  await waitUntil(() => records.rows.length === 0);
  expect(lock.log.count).toBe(0);
  unmount();
});
