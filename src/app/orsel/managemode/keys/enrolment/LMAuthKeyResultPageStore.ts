import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { actionBound, observable, reaction } from 'mobx';

const COUNTDOWN_S = 5;

/** Ends management mode after a countdown, because new keys only work outside management mode. */
export class LMAuthKeyResultPageStore extends ManagedLockStore {
  readonly name = 'LMAuthKeyResultPageStore';
  @observable accessor secondsLeft = COUNTDOWN_S;
  private stopCountdown = () => {};

  override componentDidMount(): void {
    this.addCleanup(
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
    // One second longer, so that the user also sees 0.
    this.stopCountdown = this.countDown(COUNTDOWN_S + 1, (left) => {
      if (left === 0) {
        this.exitManage();
      } else {
        this.secondsLeft = left - 1;
      }
    });
  }

  /** Timers don't run in the background, so management mode ends at once. */
  override onAppStateChanged(): void {
    if (!this.isFocused) {
      return;
    }
    if (this.appCurrentState === 'background') {
      this.stopCountdown();
      this.exitManage();
    } else if (this.appStateActive) {
      // The screen may have opened in the background.
      this.startCountdown();
    }
  }
}
