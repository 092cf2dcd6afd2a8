import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { actionBound, observable, reaction } from 'mobx';

const COUNTDOWN_S = 5;

/** Ends management mode after a countdown, because new keys only work after that. */
export class LMAuthKeyResultPageStore extends ManagedLockStore {
  readonly name = 'LMAuthKeyResultPageStore';
  @observable accessor secondsLeft = COUNTDOWN_S;
  private stop = () => {};

  /** The countdown only runs while the user sees it. */
  override componentDidMount(): void {
    this.untilUnmount(
      reaction(
        () => this.isFocused,
        (isFocused) => (isFocused ? this.startCountdown() : this.stop()),
        { fireImmediately: true },
      ),
    );
  }

  @actionBound private startCountdown(): void {
    this.stop();
    this.secondsLeft = COUNTDOWN_S;
    // One second more, so that the user also sees 0.
    this.stop = this.countDown(COUNTDOWN_S + 1, (left) => {
      if (left === 0) {
        this.exitManage();
      } else {
        this.secondsLeft = left - 1;
      }
    });
  }

  /**
   * Timers don't run in the background, so management mode ends immediately.
   * If the lock adds the key while the app is in the background, the countdown starts when the user comes
   * back.
   */
  override onAppStateChanged(): void {
    if (!this.isFocused) {
      return;
    }
    if (this.appCurrentState === 'background') {
      this.stop();
      this.exitManage();
    } else if (this.appStateActive) {
      this.startCountdown();
    }
  }
}
