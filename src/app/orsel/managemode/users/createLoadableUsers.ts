import { Loadable } from '@orsel/framework/Loadable';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { readUsers } from './lockRecords';

/** For a screen that shows the users as `BleMessageController` keeps them, or why there are none. */
export function createLoadableUsers(store: ManagedLockStore): Loadable<unknown> {
  const reading = new Loadable<unknown>(store, readUsers);
  reading.hasView = true;
  const { lockUsers } = managedLock();
  if (lockUsers) {
    reading.setValue(lockUsers);
  }
  return reading;
}
