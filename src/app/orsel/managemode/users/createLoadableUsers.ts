import { Loaded } from '@orsel/framework/Loadable';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { readUsers } from './lockRecords';

/** For a screen that shows the users as `BleMessageController` keeps them, or why there are none. */
export function readingUsers(store: ManagedLockStore): Loaded<unknown> {
  const reading = new Loaded<unknown>(store, readUsers);
  reading.hasView = true;
  const { lockUsers } = managedLock();
  if (lockUsers) {
    reading.take(lockUsers);
  }
  return reading;
}
