import { Loadable } from '@orsel/framework/Loadable';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { readUsers } from './lockRecords';

/** Loading state of the lock's users. The users themselves are in `managedLock().lockUsers`. */
export function createLoadableUsers(store: ManagedLockStore): Loadable<unknown> {
  const loadableUsers = new Loadable<unknown>(store, readUsers);
  loadableUsers.hasFailureView = true;
  const { lockUsers } = managedLock();
  if (lockUsers) {
    loadableUsers.setValue(lockUsers);
  }
  return loadableUsers;
}
