import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { actionBound, observable, reaction } from 'mobx';

const COUNTDOWN_S = 5;

/** Ends management mode after a countdown. New keys only work outside management mode. */
export class LMAuthKeyResultPageStore extends ManagedLockStore {
  readonly name = 'LMAuthKeyResultPageStore';
  @observable accessor secondsLeft = COUNTDOWN_S;
  private stopCountdown = () => {};

  /** The countdown only runs while the user sees it. */
  override componentDidMount(): void {
    this.untilUnmount(
      reaction(
        () => this.isFocused,
        (isFocused) => (isFocused ? this.startCountdown() : this.stopCountdown()),
        { fireImmediately: true },
      ),
    );
  }

  @actionBound private startCountdown(): void {
    this.stopCountdown();
    this.secondsLeft = COUNTDOWN_S;
    // `secondsLeft` is one less than `left`, so that the user also sees 0.
    this.stopCountdown = this.countDown(COUNTDOWN_S + 1, (left) => {
      if (left === 0) {
        this.exitManage();
      } else {
        this.secondsLeft = left - 1;
      }
    });
  }

  /**
   * Ends management mode when the app goes to the background, because timers don't run there. If the screen
   * has opened in the background, restarts the countdown when the user returns.
   */
  override onAppStateChanged(): void {
    if (!this.isFocused) {
      return;
    }
    if (this.appCurrentState === 'background') {
      this.stopCountdown();
      this.exitManage();
    } else if (this.appStateActive) {
      this.startCountdown();
    }
  }
}
