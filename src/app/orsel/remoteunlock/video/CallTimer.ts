import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { action, actionBound, observable } from 'mobx';

/** In seconds: no call with a door is longer, so that the lock's battery lasts. */
export const MAX_CALL_S = 180;
const LAST_MINUTE = 60;

/** How long a call has lasted. */
export class CallTimer {
  @observable accessor seconds = 0;
  private startedAt = Number.POSITIVE_INFINITY;
  private stopCounting: () => void = () => undefined;

  constructor(
    private readonly store: BasePageStore,
    /** `isLate`: the phone has slept when the time was up. */
    private readonly onTimeUp: (isLate: boolean) => void,
  ) {}

  /** Told to the user in the last minute. */
  get secondsLeft(): number | undefined {
    const left = MAX_CALL_S - this.seconds;
    return left <= LAST_MINUTE ? left : undefined;
  }

  start(): void {
    this.stop();
    this.startedAt = Date.now();
    this.stopCounting = this.store.countDown(MAX_CALL_S, (left) => {
      this.seconds = MAX_CALL_S - left;
      if (left === 0) {
        this.onTimeUp(this.isLate);
      }
    });
  }

  /** For moments in which the ticks may stand still, as they do behind other apps. */
  @actionBound check(): void {
    if (this.isLate) {
      this.stop();
      this.seconds = MAX_CALL_S;
      this.onTimeUp(true);
    }
  }

  private get isLate(): boolean {
    return Math.round((Date.now() - this.startedAt) / 1000) > MAX_CALL_S;
  }

  stop(): void {
    this.startedAt = Number.POSITIVE_INFINITY;
    this.stopCounting();
  }

  /** There was no call after all. */
  @action reset(): void {
    this.stop();
    this.seconds = 0;
  }
}
