import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { action, observable, when } from 'mobx';

/** Closes a screen after a while in which its last word can be read. */
export class SelfClosing {
  /** In seconds; nothing while the screen stays. */
  @observable accessor timeLeft: number | undefined;
  private stop: () => void = () => undefined;

  constructor(private readonly store: BasePageStore) {}

  @action begin(seconds: number): void {
    this.stop();
    this.timeLeft = seconds;
    this.stop = this.store.countDown(seconds, (left) => {
      this.timeLeft = left;
      if (left === 0) {
        this.close();
      }
    });
  }

  /** The screen stays after all. */
  @action end(): void {
    this.stop();
    this.timeLeft = undefined;
  }

  /** It would take the screens above it along. */
  private close() {
    const { store } = this;
    this.stop = store.untilUnmount(
      when(
        () => store.isInFront,
        () => store.pageView.goBack(),
      ),
    );
  }
}
