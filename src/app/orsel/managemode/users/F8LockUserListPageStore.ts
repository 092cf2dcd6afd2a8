import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { BleMessageController } from '@orsel/lockchannel/BleMessageController';
import { observable, runInAction } from 'mobx';
import { readUsers } from './lockRecords';
import { whenInFront } from './whenInFront';

export class F8LockUserListPageStore extends ManagedLockStore {
  readonly name = 'F8LockUserListPageStore';
  @observable accessor hasFailed = false;

  /** Nothing before the lock has told them. */
  get users() {
    return BleMessageController.getInstance().lockUsers;
  }

  override componentDidMount(): void {
    whenInFront(this, this.load);
  }

  readonly load = async (): Promise<void> => {
    // Where there is nobody to show, the screen says why.
    const users = await readUsers(this, { isOptional: !this.users });
    runInAction(() => {
      this.hasFailed = !users;
    });
  };
}
