import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { action, observable } from 'mobx';

/** In seconds: no call with a door is longer, so that the lock's battery lasts. */
const LIMIT = 180;
const LAST_MINUTE = 60;

/** How long a call has lasted. */
export class CallTime {
  @observable accessor seconds = 0;
  private stopCounting: () => void = () => undefined;

  constructor(
    private readonly store: BasePageStore,
    /** `isLate`: the phone has slept when the time was up. */
    private readonly onUp: (isLate: boolean) => void,
  ) {}

  /** Told to the user in the last minute. */
  get secondsLeft(): number | undefined {
    const left = LIMIT - this.seconds;
    return left <= LAST_MINUTE ? left : undefined;
  }

  start(): void {
    this.stop();
    const start = Date.now();
    this.stopCounting = this.store.countDown(LIMIT, (left) => {
      this.seconds = LIMIT - left;
      if (left === 0) {
        this.onUp(Math.round((Date.now() - start) / 1000) > LIMIT);
      }
    });
  }

  stop(): void {
    this.stopCounting();
  }

  /** There was no call after all. */
  @action forget(): void {
    this.stop();
    this.seconds = 0;
  }
}
