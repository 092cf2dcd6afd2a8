import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { createLoadableUsers } from './createLoadableUsers';

export class F8LockUserListPageStore extends ManagedLockStore {
  readonly name = 'F8LockUserListPageStore';
  /** Loading state of `users`. */
  readonly loadableUsers = createLoadableUsers(this);

  get users() {
    return managedLock().lockUsers;
  }

  override componentDidMount(): void {
    this.loadableUsers.load();
  }

  override onReturn(): void {
    this.loadableUsers.load();
  }
}
