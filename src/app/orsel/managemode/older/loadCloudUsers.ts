import { locks } from '@orsel/foundation/constants/locks';
import { Config } from '@orsel/foundation/session/Config';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';

const { LOCK_TYPE_B3_WITH_SN, LOCK_TYPE_D9_WITH_SN } = locks;
const { LOCK_TYPE_F8_WITH_SN, LOCK_TYPE_F8C_WITH_SN } = locks;

/** The cloud has no copy of the users of these models. */
const prefixesWithoutCloudUsers = [
  LOCK_TYPE_B3_WITH_SN,
  LOCK_TYPE_D9_WITH_SN,
  LOCK_TYPE_F8_WITH_SN,
  LOCK_TYPE_F8C_WITH_SN,
];

/** Loads the cloud's data about the lock's users, which `toShownLogs` adds to the log. */
export async function loadCloudUsers(store: ManagedLockStore): Promise<void> {
  const { lock } = store;
  if (!lock || prefixesWithoutCloudUsers.some((prefix) => lock.lockSn.startsWith(prefix))) {
    return;
  }
  const tolvinController = tolvinLocks();
  const { data: users } = await tolvinController.getUserList(lock, locks.USE_LOCAL_KEY_TYPE.QEV);
  if (users && !store.isUnmounted) {
    Config.getInstance().setServerLockUser(users);
  }
}
