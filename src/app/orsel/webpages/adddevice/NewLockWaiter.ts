import { cards } from '@orsel/devices/CardController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { noteBesideLock } from '@orsel/foundation/storage/lockTimeZone';
import { Poll } from '@orsel/framework/Poll';
import type { WebPageStore } from '../WebPageStore';

/** Milliseconds between an answer of the cloud and the next question. */
const GAP = 2000;
/** Milliseconds after which the page's own spinner no longer says enough. */
const DOUBT = 3000;

interface Devices {
  readonly devices: readonly CardDeviceInfoModel[];
}

/** A lock that a page has bound: it opens as soon as the account has it. */
export class NewLock {
  /** Nothing before there is one, and once it has opened. */
  private deviceId: unknown;
  private endWait: () => void = () => undefined;
  private readonly arrival: Poll<Devices>;

  constructor(private readonly store: WebPageStore) {
    this.arrival = new Poll<Devices>(store, {
      ask: () => cards().getHomeCardDeviceList(),
      take: ({ devices }) => this.openIfIn(devices),
      gap: GAP,
    });
    store.untilUnmount(() => {
      if (this.deviceId !== undefined) {
        // Only the page knows of it, and whoever has left that looks for the lock at home.
        AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE);
      }
    });
  }

  /** `deviceId`: as the page tells it. */
  await(deviceId: unknown): void {
    const { store } = this;
    this.deviceId = deviceId;
    this.endWait();
    const wait = new Promise<void>((resolve) => {
      this.endWait = store.untilUnmount(resolve);
    });
    store.whileLoading(wait, { delay: DOUBT, onLeave: () => store.pageView.goBack() });
    this.arrival.start();
  }

  private openIfIn(devices: readonly CardDeviceInfoModel[]) {
    const card = devices.find(({ deviceId }) => deviceId === this.deviceId);
    if (card) {
      this.deviceId = undefined;
      this.endWait();
      this.arrival.stop();
      noteBesideLock(card.lockSn);
      this.store.pageView.toLockDetailPage(card);
    }
  }
}
