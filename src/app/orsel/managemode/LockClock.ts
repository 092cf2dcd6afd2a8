import { dateFormat } from '@orsel/foundation/utils/dateFormat';
import { Clock } from '@orsel/framework/Clock';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { computed } from 'mobx';

/**
 * The managed lock's current date and time, updated every second. Undefined until the lock has sent its time.
 */
export class LockClock {
  private readonly phoneClock: Clock;

  constructor(private readonly store: ManagedLockStore) {
    this.phoneClock = new Clock(store, 1000);
  }

  @computed get day(): string | undefined {
    return this.format('yyyy年MM月dd日');
  }

  @computed get time(): string | undefined {
    return this.format('hh:mm');
  }

  @computed get dayAndTime(): string | undefined {
    return this.format('yyyy/MM/dd hh:mm');
  }

  private format(pattern: string) {
    const { lock } = this.store;
    return lock && dateFormat(lock.timeZone.timeAt(this.phoneClock.now), pattern);
  }
}
