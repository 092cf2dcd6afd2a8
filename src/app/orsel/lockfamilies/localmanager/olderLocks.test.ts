import type { BaseResponse } from '@orsel/foundation/results/BaseResponse';
import type { Receiver } from '@orsel/foundation/results/Receiver';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { continueAs } from '@orsel/testing/continueAs';
import { simulatedWorld } from '@simulator/testing';
import { LocalManagerController } from '../LocalManagerController';
import type { HomeDetail } from './olderLockDetail';
import type { HomeLock } from './olderLockList';

const simulated = simulatedWorld();
const controller = LocalManagerController.getInstance();
afterEach(clearCache);

/** All that an operation reports; a failure fails the test. */
async function reports<Data>(operation: (to: Receiver) => Promise<void>) {
  const heard: Data[] = [];
  const onFinish = (response: BaseResponse) => heard.push(response.getData() as Data);
  const onError = jest.fn();
  await operation({ onFinish, onError });
  expect(onError).not.toHaveBeenCalled();
  return heard;
}

test('the older home shows what it has kept, and then what both clouds say', async () => {
  const { world } = simulated;
  const [d1, f8] = [world.d1Lock({ password: '246810' }), world.lock()];
  await continueAs(world.signIn(world.account('13800000001').owns(f8, d1)));

  const list = () => reports<{ locks: HomeLock[] }>((to) => controller.getLockList(to, true));
  const serials = async () => (await list()).map(({ locks }) => locks.map(({ lockSn }) => lockSn));
  const both = [d1.serial, f8.serial];
  expect(await serials()).toEqual([[], both]);
  expect(await serials()).toEqual([both, both]);

  for (const lock of (await list())[1]?.locks ?? []) {
    const detail = () => reports<HomeDetail>((to) => controller.getLockHomeDetail(to, lock));
    const [fresh] = await detail();
    const [kept, again] = await detail();
    expect(kept?.lastUnlockRecord).toMatchObject({
      timestamp: expect.closeTo(fresh?.lastUnlockRecord?.timestamp ?? 0, -4),
      userName: fresh?.lastUnlockRecord?.userName,
      userId: String(fresh?.lastUnlockRecord?.userId),
    });
    expect(again?.name).toBe(lock.name);
  }
});
