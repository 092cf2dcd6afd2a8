import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { readingUsers } from './createLoadableUsers';

export class F8LockUserListPageStore extends ManagedLockStore {
  readonly name = 'F8LockUserListPageStore';
  readonly reading = readingUsers(this);

  /** Nothing before the lock has told them. */
  get users() {
    return managedLock().lockUsers;
  }

  override componentDidMount(): void {
    this.reading.load();
  }

  override onReturn(): void {
    this.reading.load();
  }
}
