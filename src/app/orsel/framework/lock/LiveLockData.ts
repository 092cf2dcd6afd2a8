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
  /** True while the lock has not yet carried out a requested change. */
  isPending: (data: Data) => boolean;
  cachedValue?: Data;
}

const POLL_INTERVAL_MS = 10_000;

/**
 * The users or settings of a lock. A sleeping lock may take hours to apply a change. Until then this polls
 * the cloud while the screen is visible. Also reloads when the lock or another screen reports a change.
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
      // Only applies after failures. After a success, the reaction below reloads if a change is pending.
      intervalMs: POLL_INTERVAL_MS,
      shouldStopOnSuccess: true,
    });
    let cancelRefresh: () => void = () => undefined;
    store.addCleanup(
      reaction(
        () => this.value,
        (data) => {
          cancelRefresh();
          if (data && isPending(data)) {
            cancelRefresh = store.runAfter(POLL_INTERVAL_MS, this.refreshSilently);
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

  /** Reloads without a loading state. */
  @actionBound refreshSilently(): void {
    this.poll.start();
  }

  /** Sets the value that the cloud has just accepted. Responses to earlier requests are ignored. */
  @actionBound setAcceptedValue(data: Data): void {
    this.poll.stop();
    this.setValue(data);
  }
}
