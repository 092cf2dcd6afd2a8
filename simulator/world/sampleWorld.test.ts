import { locks } from '@orsel/foundation/constants/locks';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { unwrap } from '@orsel/testing/unwrap';
import { accounts } from '../cloud/accounts/Accounts';
import { ringAtDoor } from '../cloud/locks/ringAtDoor';
import { simulatedWorld } from '../testing';
import { seedSampleWorld } from './sampleWorld';

const simulated = simulatedWorld();
const { KEYSTORE, QEV } = locks.USE_LOCAL_KEY_TYPE;

// Signs the user out.
afterEach(clearCache);

test("opens a lock remotely with the phone's own key, and uses the key service after the lock is bound again", async () => {
  const { world } = simulated;
  seedSampleWorld(world);
  const robin = accounts(world).findByFullPhoneNumber('8613800000001');
  if (!robin) {
    throw new Error('The sample home has no users');
  }
  await setCurrentUser(world.signIn(robin));
  const cellar = () => robin.cardRows().find(({ nickname }) => nickname === 'Cellar');
  const { sn = '', connectType } = cellar() ?? {};
  expect(connectType).toBe(KEYSTORE);

  const visit = ringAtDoor(world, sn, 'photo');
  const task = await unwrap(tolvinLocks().getRemoteUnlockTask({ lockSn: sn, deviceId: '' }));
  const remoteUnlockEntry = { Local: 'RemoteUnlockNormal' };
  // '135790' is the lock's management password.
  await unwrap(
    tolvinLocks().optNormalRemoteUnlockTask(task, '135790', KEYSTORE, remoteUnlockEntry),
  );
  expect(visit?.ending).toBe('opened');

  await unwrap(tolvinLocks().submitBondLockInfo(sn));
  expect(cellar()?.connectType).toBe(QEV);
});
