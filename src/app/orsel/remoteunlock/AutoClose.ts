import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { action, observable, when } from 'mobx';

/** Closes the screen after a countdown, so that the user can read the final message. */
export class AutoClose {
  /** Seconds until the screen closes; undefined without a countdown. */
  @observable accessor timeLeft: number | undefined;
  private stop: () => void = () => undefined;

  constructor(private readonly store: BasePageStore) {}

  /** The countdown begins once the app is in the foreground, so that the user sees the message. */
  @action start(seconds: number): void {
    const { store } = this;
    this.stop();
    this.timeLeft = seconds;
    let stopCounting = () => {};
    const stopWaiting = store.addCleanup(
      when(
        () => store.appStateActive,
        () => {
          stopCounting = this.startCounting(seconds);
        },
      ),
    );
    this.stop = () => {
      stopWaiting();
      stopCounting();
    };
  }

  @action cancel(): void {
    this.stop();
    this.timeLeft = undefined;
  }

  private startCounting(seconds: number) {
    return this.store.countDown(seconds, (left) => {
      this.timeLeft = left;
      if (left === 0) {
        this.close();
      }
    });
  }

  /** Waits for focus, because `goBack` would also close the screens above this one. */
  private close() {
    const { store } = this;
    this.stop();
    this.stop = store.addCleanup(
      when(
        () => store.isFocused,
        () => store.pageView.goBack(),
      ),
    );
  }
}
