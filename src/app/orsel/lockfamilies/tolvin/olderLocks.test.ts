import { clearCache } from '@orsel/foundation/session/clearCache';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { unwrap } from '@orsel/testing/unwrap';
import { simulatedWorld } from '@simulator/testing';
import { tolvinLocks } from '../LocalManagerController';

const simulated = simulatedWorld();
const controller = tolvinLocks();
afterEach(clearCache);

test('loads the locks of both clouds for the older home screen, and caches them', async () => {
  const { world } = simulated;
  const [d1, f8] = [world.d1Lock({ password: '246810' }), world.lock()];
  await setCurrentUser(world.signIn(world.account('13800000001').addDevices(f8, d1)));

  const cachedLocks = async () => (await unwrap(controller.getCachedLockList())).locks;
  expect(await cachedLocks()).toEqual([]);
  const { locks } = await unwrap(controller.getLockList());
  expect(locks.map(({ lockSn }) => lockSn)).toEqual([d1.serial, f8.serial]);
  expect((await cachedLocks()).map(({ lockSn }) => lockSn)).toEqual([d1.serial, f8.serial]);

  for (const lock of locks) {
    const cachedDetail = () => unwrap(controller.getCachedLockHomeDetail(lock));
    expect(await cachedDetail()).toBeUndefined();
    const { name, lastUnlockRecord: last } = await unwrap(controller.getLockHomeDetail(lock));
    expect(name).toBe(lock.name);
    expect((await cachedDetail())?.lastUnlockRecord).toMatchObject({
      timestamp: last?.timestamp,
      userName: last?.userName,
      userId: String(last?.userId),
    });
  }
});
