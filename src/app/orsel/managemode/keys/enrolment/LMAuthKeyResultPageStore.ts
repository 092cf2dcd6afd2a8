import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { observable } from 'mobx';

const SECONDS = 5;

export class LMAuthKeyResultPageStore extends ManagedLockStore {
  readonly name = 'LMAuthKeyResultPageStore';
  @observable accessor secondsLeft = SECONDS;

  /** Whether a key opens the door shows only once the lock is managed no more. */
  override componentDidMount(): void {
    this.countDown(SECONDS, (left) => {
      this.secondsLeft = left;
      if (left === 0) {
        this.after(1000, () => this.exitManage());
      }
    });
  }
}
