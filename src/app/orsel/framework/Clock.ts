import { observable } from 'mobx';
import type { BasePageStore } from './BasePageStore';

const DEFAULT_INTERVAL_MS = 5000;

/** The time as a screen shows it: what stands there may begin or end while the user looks. */
export class Clock {
  @observable accessor now = Date.now();

  /** `gap`: milliseconds from one look to the next. */
  constructor(store: BasePageStore, intervalMs = DEFAULT_INTERVAL_MS) {
    store.runEvery(intervalMs, () => {
      this.now = Date.now();
    });
  }
}
