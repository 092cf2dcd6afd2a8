import { cards } from '@orsel/devices/CardController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { saveLockTimeZone } from '@orsel/foundation/storage/lockTimeZone';
import { Poll } from '@orsel/framework/Poll';
import type { WebPageStore } from '../WebPageStore';

const POLL_INTERVAL_MS = 2000;
/** During this delay, only the page's own loading indicator shows. */
const LOADING_DELAY_MS = 3000;

interface Devices {
  readonly devices: readonly CardDeviceInfoModel[];
}

/** After a page has bound a lock, opens the screen of this lock as soon as the account lists it. */
export class NewLockWaiter {
  private deviceId: unknown;
  private hideLoading: () => void = () => undefined;
  private readonly deviceListPoll: Poll<Devices>;

  constructor(private readonly store: WebPageStore) {
    this.deviceListPoll = new Poll<Devices>(store, {
      fetch: () => cards().getHomeCardDeviceList(),
      onSuccess: ({ devices }) => this.openIfListed(devices),
      intervalMs: POLL_INTERVAL_MS,
    });
    store.addCleanup(() => {
      if (this.deviceId !== undefined) {
        // The home screen doesn't know about the new lock yet. Not needed after `toLockDetailPage`, which
        // creates a new home screen.
        AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE);
      }
    });
  }

  waitFor(deviceId: unknown): void {
    const { store } = this;
    this.deviceId = deviceId;
    this.hideLoading();
    const waiting = new Promise<void>((resolve) => {
      this.hideLoading = store.addCleanup(resolve);
    });
    store.showLoadingWhile(waiting, {
      delay: LOADING_DELAY_MS,
      onDismiss: () => store.pageView.goBack(),
    });
    this.deviceListPoll.start();
  }

  private openIfListed(devices: readonly CardDeviceInfoModel[]) {
    const card = devices.find(({ deviceId }) => deviceId === this.deviceId);
    if (card) {
      this.deviceId = undefined;
      this.hideLoading();
      this.deviceListPoll.stop();
      // The user is at the lock, so the lock is in the phone's time zone.
      saveLockTimeZone(card.lockSn);
      this.store.pageView.toLockDetailPage(card);
    }
  }
}
