import { cards } from '@orsel/devices/CardController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { saveLockTimeZone } from '@orsel/foundation/storage/lockTimeZone';
import { Poll } from '@orsel/framework/Poll';
import type { WebPageStore } from '../WebPageStore';

/** Milliseconds between an answer of the cloud and the next question. */
const POLL_INTERVAL_MS = 2000;
/** Milliseconds after which the page's own spinner no longer says enough. */
const LOADING_DELAY_MS = 3000;

interface Devices {
  readonly devices: readonly CardDeviceInfoModel[];
}

/** A lock that a page has bound: it opens as soon as the account has it. */
export class NewLockWaiter {
  /** Nothing before there is one, and once it has opened. */
  private deviceId: unknown;
  private stopWaiting: () => void = () => undefined;
  private readonly deviceListPoll: Poll<Devices>;

  constructor(private readonly store: WebPageStore) {
    this.deviceListPoll = new Poll<Devices>(store, {
      fetch: () => cards().getHomeCardDeviceList(),
      onSuccess: ({ devices }) => this.openIfListed(devices),
      intervalMs: POLL_INTERVAL_MS,
    });
    store.untilUnmount(() => {
      if (this.deviceId !== undefined) {
        // Only the page knows of it, and whoever has left that looks for the lock at home.
        AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE);
      }
    });
  }

  /** `deviceId`: as the page tells it. */
  waitFor(deviceId: unknown): void {
    const { store } = this;
    this.deviceId = deviceId;
    this.stopWaiting();
    const wait = new Promise<void>((resolve) => {
      this.stopWaiting = store.untilUnmount(resolve);
    });
    store.showLoadingWhile(wait, {
      delay: LOADING_DELAY_MS,
      onDismiss: () => store.pageView.goBack(),
    });
    this.deviceListPoll.start();
  }

  private openIfListed(devices: readonly CardDeviceInfoModel[]) {
    const card = devices.find(({ deviceId }) => deviceId === this.deviceId);
    if (card) {
      this.deviceId = undefined;
      this.stopWaiting();
      this.deviceListPoll.stop();
      saveLockTimeZone(card.lockSn);
      this.store.pageView.toLockDetailPage(card);
    }
  }
}
