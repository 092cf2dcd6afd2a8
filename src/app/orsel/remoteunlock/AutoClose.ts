import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { action, observable, when } from 'mobx';

/** Closes a screen after a while in which its last word can be read. */
export class AutoClose {
  /** In seconds; nothing while the screen stays. */
  @observable accessor timeLeft: number | undefined;
  private stop: () => void = () => undefined;

  constructor(private readonly store: BasePageStore) {}

  /** What has come behind other apps nobody has read: its time begins on return. */
  @action start(seconds: number): void {
    const { store } = this;
    this.stop();
    this.timeLeft = seconds;
    let stopCounting = () => {};
    const stopWaiting = store.untilUnmount(
      when(
        () => store.appStateActive,
        () => {
          stopCounting = this.countDown(seconds);
        },
      ),
    );
    this.stop = () => {
      stopWaiting();
      stopCounting();
    };
  }

  /** The screen stays after all. */
  @action cancel(): void {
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
        () => store.isFocused,
        () => store.pageView.goBack(),
      ),
    );
  }
}
