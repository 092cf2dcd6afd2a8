import { locks } from '@orsel/foundation/constants/locks';
import { Config } from '@orsel/foundation/session/Config';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';

const { LOCK_TYPE_B3_WITH_SN, LOCK_TYPE_D9_WITH_SN } = locks;
const { LOCK_TYPE_F8_WITH_SN, LOCK_TYPE_F8C_WITH_SN } = locks;

/** What the serials of locks begin with whose users the cloud doesn't know. */
const prefixesWithoutCloudUsers = [
  LOCK_TYPE_B3_WITH_SN,
  LOCK_TYPE_D9_WITH_SN,
  LOCK_TYPE_F8_WITH_SN,
  LOCK_TYPE_F8C_WITH_SN,
];

/** Their pictures go with the records of the lock's log. Nobody has asked for them: a failure is silent. */
export async function loadCloudUsers(store: ManagedLockStore): Promise<void> {
  const { lock } = store;
  if (!lock || prefixesWithoutCloudUsers.some((beginning) => lock.lockSn.startsWith(beginning))) {
    return;
  }
  const locksOfCloud = tolvinLocks();
  const { data: users } = await locksOfCloud.getUserList(lock, locks.USE_LOCAL_KEY_TYPE.QEV);
  if (users && !store.isUnmounted) {
    Config.getInstance().setServerLockUser(users);
  }
}
