import { clearCache } from '@orsel/foundation/session/clearCache';
import { signInWithLock } from '@orsel/testing/signInWithLock';
import { faults } from '@simulator/cloud/Faults';
import { simulatedWorld } from '@simulator/testing';
import { fetchAppUser } from './appUser';
import { lastKnown } from './lastKnown';

const simulated = simulatedWorld();

test("caches a lock's users, but not if the user has signed out in the meantime", async () => {
  const { card } = await signInWithLock(simulated.world);
  await fetchAppUser(card);
  expect(lastKnown(card).users).toContainEqual(expect.objectContaining({ userName: 'Robin' }));

  card.lockUserInfo = undefined;
  faults(simulated.world).set('GET_USER_LIST', { delay: 50 });
  const request = fetchAppUser(card);
  clearCache();
  await request;
  expect(lastKnown(card).users).toBeUndefined();
});
