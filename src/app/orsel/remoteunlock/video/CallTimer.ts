import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { action, actionBound, observable } from 'mobx';

export const MAX_CALL_S = 180;
const LAST_MINUTE_S = 60;

/** Measures the duration of a call and limits it to `MAX_CALL_S`. */
export class CallTimer {
  @observable accessor seconds = 0;
  private startedAt = Number.POSITIVE_INFINITY;
  private stopCounting: () => void = () => undefined;

  constructor(
    private readonly store: BasePageStore,
    /** `isLate`: true if the phone was suspended when the time ran out. */
    private readonly onTimeUp: (isLate: boolean) => void,
  ) {}

  /** Undefined until the last minute. */
  get secondsLeft(): number | undefined {
    const left = MAX_CALL_S - this.seconds;
    return left <= LAST_MINUTE_S ? left : undefined;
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

  /**
   * Enforces the limit in the background, where timers are suspended. Called on each heartbeat of the video
   * call.
   */
  @actionBound enforceLimit(): void {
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

  @action reset(): void {
    this.stop();
    this.seconds = 0;
  }
}
