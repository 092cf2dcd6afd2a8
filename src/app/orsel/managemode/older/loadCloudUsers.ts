import { locks } from '@orsel/foundation/constants/locks';
import { Config } from '@orsel/foundation/session/Config';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';

const { LOCK_TYPE_B3_WITH_SN, LOCK_TYPE_D9_WITH_SN } = locks;
const { LOCK_TYPE_F8_WITH_SN, LOCK_TYPE_F8C_WITH_SN } = locks;

/**
 * Serial number prefixes of the Tolvin models whose users are only stored in the lock. For other models, the
 * cloud has a copy.
 */
const prefixesWithoutCloudUsers = [
  LOCK_TYPE_B3_WITH_SN,
  LOCK_TYPE_D9_WITH_SN,
  LOCK_TYPE_F8_WITH_SN,
  LOCK_TYPE_F8C_WITH_SN,
];

/** Loads the lock's users from the cloud, because the log shows their avatars. Failures are silent. */
export async function loadCloudUsers(store: ManagedLockStore): Promise<void> {
  const { lock } = store;
  if (!lock || prefixesWithoutCloudUsers.some((prefix) => lock.lockSn.startsWith(prefix))) {
    return;
  }
  const tolvinController = tolvinLocks();
  // The request contains the ID of this phone's key, which the key type selects.
  const { data: users } = await tolvinController.getUserList(lock, locks.USE_LOCAL_KEY_TYPE.QEV);
  if (users && !store.isUnmounted) {
    Config.getInstance().setServerLockUser(users);
  }
}
