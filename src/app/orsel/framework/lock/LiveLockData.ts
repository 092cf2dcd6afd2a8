import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { actionBound, reaction } from 'mobx';
import type { BasePageStore } from '../BasePageStore';
import { Loaded } from '../Loadable';
import { Poll } from '../Poll';
import { leaveWhenLost } from './lostAccess';
import { whenLockHasNews } from './whenLockPushArrives';

interface ReadingOptions<Data> {
  card: CardDeviceInfoModel;
  ask: () => Operation<Data>;
  /** The lock has been asked for something that it has not done yet. */
  isAwaited: (data: Data) => boolean;
  /** What another screen has read already. */
  known?: Data;
}

/** Milliseconds. */
const GAP = 10_000;

/**
 * What a screen shows of a lock's users or settings. The lock may sleep for hours before it does what it was asked
 * for: until then the cloud is asked again and again while somebody looks on, and at once when the lock
 * or another screen has news.
 */
export class LockReading<Data extends object> extends Loaded<Data> {
  private readonly news: Poll<Data>;

  constructor(store: BasePageStore, { card, ask, isAwaited, known }: ReadingOptions<Data>) {
    super(store, ask, leaveWhenLost(store));
    const { take, fail } = this;
    this.news = new Poll(store, { ask, take, onFailure: fail, gap: GAP, untilAnswered: true });
    let callOff: () => void = () => undefined;
    store.untilUnmount(
      reaction(
        () => this.value,
        (data) => {
          callOff();
          if (data && isAwaited(data)) {
            callOff = store.after(GAP, this.renew);
          }
        },
      ),
    );
    whenLockHasNews(store, card, this.renew);
    this.follow(this.renew);
    store.addListener(EventType.EVENT_TYPE_ON_REFRESH_LOCK_USER_LIST, this.renew);
    store.addListener(EventType.EVENT_TYPE_ON_UPDATE_LOCK_USER_SUCCESS, this.renew);
    if (known) {
      this.take(known);
    }
  }

  /** Something may have changed. What is on show stays until it is known. */
  @actionBound renew(): void {
    this.news.start();
  }

  /** What the cloud has just accepted. Answers under way are older. */
  @actionBound expect(data: Data): void {
    this.news.stop();
    this.take(data);
  }
}
