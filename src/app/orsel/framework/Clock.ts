import { observable } from 'mobx';
import type { BasePageStore } from './BasePageStore';

const DEFAULT_INTERVAL_MS = 5000;

/** The current time as an observable, so that time-dependent views update by themselves. */
export class Clock {
  @observable accessor now = Date.now();

  constructor(store: BasePageStore, intervalMs = DEFAULT_INTERVAL_MS) {
    store.runEvery(intervalMs, () => {
      this.now = Date.now();
    });
  }
}
