import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { actionBound, reaction } from 'mobx';
import type { BasePageStore } from '../BasePageStore';
import { Loadable } from '../Loadable';
import { Poll } from '../Poll';
import { goHomeIfAccessLost } from './lostAccess';
import { whenLockPushArrives } from './whenLockPushArrives';

interface LiveLockDataOptions<Data> {
  card: CardDeviceInfoModel;
  fetch: () => Operation<Data>;
  /** The lock has been asked for something that it has not done yet. */
  isPending: (data: Data) => boolean;
  /** What another screen has read already. */
  cachedValue?: Data;
}

/** Milliseconds. */
const POLL_INTERVAL_MS = 10_000;

/**
 * What a screen shows of a lock's users or settings. The lock may sleep for hours before it does what it was asked
 * for: until then the cloud is asked again and again while somebody looks on, and at once when the lock
 * or another screen has news.
 */
export class LiveLockData<Data extends object> extends Loadable<Data> {
  private readonly poll: Poll<Data>;

  constructor(
    store: BasePageStore,
    { card, fetch, isPending, cachedValue }: LiveLockDataOptions<Data>,
  ) {
    super(store, fetch, goHomeIfAccessLost(store));
    const { setValue, setFailure } = this;
    this.poll = new Poll(store, {
      fetch,
      onSuccess: setValue,
      onFailure: setFailure,
      intervalMs: POLL_INTERVAL_MS,
      shouldStopOnSuccess: true,
    });
    let cancel: () => void = () => undefined;
    store.untilUnmount(
      reaction(
        () => this.value,
        (data) => {
          cancel();
          if (data && isPending(data)) {
            cancel = store.runAfter(POLL_INTERVAL_MS, this.refreshSilently);
          }
        },
      ),
    );
    whenLockPushArrives(store, card, this.refreshSilently);
    this.refreshOnReturn(this.refreshSilently);
    store.addListener(EventType.EVENT_TYPE_ON_REFRESH_LOCK_USER_LIST, this.refreshSilently);
    store.addListener(EventType.EVENT_TYPE_ON_UPDATE_LOCK_USER_SUCCESS, this.refreshSilently);
    if (cachedValue) {
      this.setValue(cachedValue);
    }
  }

  /** Something may have changed. What is on show stays until it is known. */
  @actionBound refreshSilently(): void {
    this.poll.start();
  }

  /** What the cloud has just accepted. Answers under way are older. */
  @actionBound setAcceptedValue(data: Data): void {
    this.poll.stop();
    this.setValue(data);
  }
}
