import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { action, observable, reaction, when } from 'mobx';

/** Closes a screen after a while in which its last word can be read. */
export class SelfClosing {
  /** In seconds; nothing while the screen stays. */
  @observable accessor timeLeft: number | undefined;
  private stop: () => void = () => undefined;

  constructor(private readonly store: BasePageStore) {}

  @action begin(seconds: number): void {
    this.stop();
    let stopCounting = () => {};
    const stopFollowing = this.store.untilUnmount(
      reaction(
        () => this.store.appStateActive,
        (isActive) => {
          // Nobody reads it behind other apps: the time begins anew on return.
          stopCounting();
          this.timeLeft = seconds;
          if (isActive) {
            stopCounting = this.countDown(seconds);
          }
        },
        { fireImmediately: true },
      ),
    );
    this.stop = () => {
      stopFollowing();
      stopCounting();
    };
  }

  /** The screen stays after all. */
  @action end(): void {
    this.stop();
    this.timeLeft = undefined;
  }

  private countDown(seconds: number) {
    return this.store.countDown(seconds, (left) => {
      this.timeLeft = left;
      if (left === 0) {
        this.close();
      }
    });
  }

  /** It would take the screens above it along. */
  private close() {
    const { store } = this;
    this.stop();
    this.stop = store.untilUnmount(
      when(
        () => store.isInFront,
        () => store.pageView.goBack(),
      ),
    );
  }
}
