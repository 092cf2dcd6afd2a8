import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { actionBound, observable, reaction } from 'mobx';

const COUNTDOWN_S = 5;

/** Whether a key opens the door shows only once the lock is managed no more. */
export class LMAuthKeyResultPageStore extends ManagedLockStore {
  readonly name = 'LMAuthKeyResultPageStore';
  @observable accessor secondsLeft = COUNTDOWN_S;
  private stop = () => {};

  /** The seconds are for whoever reads them. */
  override componentDidMount(): void {
    this.untilUnmount(
      reaction(
        () => this.isFocused,
        (isRead) => (isRead ? this.begin() : this.stop()),
        { fireImmediately: true },
      ),
    );
  }

  @actionBound private begin(): void {
    this.stop();
    this.secondsLeft = COUNTDOWN_S;
    // The last one is seen as 0.
    this.stop = this.countDown(COUNTDOWN_S + 1, (left) => {
      if (left === 0) {
        this.exitManage();
      } else {
        this.secondsLeft = left - 1;
      }
    });
  }

  /**
   * In a pocket they stand still, and the user tries the key now. Whoever has put the phone away before the lock had
   * the key reads on their return that it has.
   */
  override onAppStateChanged(): void {
    if (!this.isFocused) {
      return;
    }
    if (this.appCurrentState === 'background') {
      this.stop();
      this.exitManage();
    } else if (this.appStateActive) {
      this.begin();
    }
  }
}
