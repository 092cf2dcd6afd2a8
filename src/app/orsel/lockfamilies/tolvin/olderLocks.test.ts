import { clearCache } from '@orsel/foundation/session/clearCache';
import { continueAs } from '@orsel/testing/setCurrentUser';
import { reported } from '@orsel/testing/unwrap';
import { simulatedWorld } from '@simulator/testing';
import { tolvinLocks } from '../LocalManagerController';

const simulated = simulatedWorld();
const controller = tolvinLocks();
afterEach(clearCache);

test('the older home has what it has kept, and what both clouds say', async () => {
  const { world } = simulated;
  const [d1, f8] = [world.d1Lock({ password: '246810' }), world.lock()];
  await continueAs(world.signIn(world.account('13800000001').owns(f8, d1)));

  const kept = async () => (await reported(controller.getKeptLockList())).locks;
  expect(await kept()).toEqual([]);
  const { locks } = await reported(controller.getLockList());
  expect(locks.map(({ lockSn }) => lockSn)).toEqual([d1.serial, f8.serial]);
  expect((await kept()).map(({ lockSn }) => lockSn)).toEqual([d1.serial, f8.serial]);

  for (const lock of locks) {
    const keptDetail = () => reported(controller.getKeptLockHomeDetail(lock));
    expect(await keptDetail()).toBeUndefined();
    const { name, lastUnlockRecord: last } = await reported(controller.getLockHomeDetail(lock));
    expect(name).toBe(lock.name);
    expect((await keptDetail())?.lastUnlockRecord).toMatchObject({
      timestamp: last?.timestamp,
      userName: last?.userName,
      userId: String(last?.userId),
    });
  }
});
