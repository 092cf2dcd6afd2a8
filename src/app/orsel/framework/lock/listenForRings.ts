import { noticeRecord } from '@orsel/cloud/push/parseNoticeData';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { notifications } from '@orsel/foundation/constants/notifications';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import type { NoticeData } from '@orsel/foundation/session/NoticeData';
import { textOf } from '@orsel/foundation/utils/parseJsonObject';
import { strings } from '@orsel/i18n/strings';
import type { BasePageStore } from '../BasePageStore';
import { enterDoor } from './doorScreens';

const {
  HOME_NOTIFY_TYPE_REMOTE_UNLOCK: TOLVIN,
  HOME_NOTIFY_TYPE_REMOTE_UNLOCK_D1: D1,
  HOME_NOTIFY_TYPE_REMOTE_UNLOCK_GENERAL: GENERAL,
} = notifications;

/** The types of the notices that somebody has rung. */
export const ringing: ReadonlySet<number> = new Set([TOLVIN, D1, GENERAL]);

/** At which lock somebody has rung: the device id of a General lock, the serial of any other. */
export const lockOfRing = (notice: NoticeData): string | undefined =>
  Number(notice.type) === GENERAL ? textOf(noticeRecord(notice)?.deviceId) : notice.data;

/** Milliseconds. */
const ONE_FRAME = 20;

export interface RingOptions {
  /** No other visitor waits on this screen. */
  givesWay: () => boolean;
  /** Somebody has rung at the screen's own door. Without it the home screen leads there as well. */
  onRingHere?: (notice: NoticeData) => void;
  /** The `tid` of the visitor whom the screen is about: empty for nobody, nothing while it isn't known. */
  tid?: () => string | undefined;
}

/**
 * For a screen that deals with a door. While it is in front the home screen leads to no visitor, so it
 * answers whoever taps the notification of one.
 */
export function followRings(
  store: BasePageStore,
  card: CardDeviceInfoModel | undefined,
  { givesWay, onRingHere, tid }: RingOptions,
): void {
  let next: NoticeData | undefined;
  enterDoor(store, card?.sn ?? '', tid);
  store.untilUnmount(() => {
    if (next) {
      tellAgain(next);
    }
  });
  store.addListener(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, (notice) => {
    const lock = ringing.has(Number(notice.type)) && lockOfRing(notice);
    if (!lock || !store.isInFront) {
      return;
    }
    const isHere = lock === card?.deviceId || lock === card?.sn;
    if (isHere && onRingHere) {
      onRingHere(notice);
    } else if (!givesWay()) {
      if (!isHere) {
        next = notice;
        store.pageView.showHUDMessage(strings('cardHomePage.otherVisitorTip'));
      }
    } else {
      next = notice;
      store.pageView.goBack();
    }
  });
}

/** For the home screen, or for the next visitor's. Only in a moment it is known which one is in front. */
export function tellAgain(notice: NoticeData) {
  setTimeout(() => AppEventBus.emit(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, notice), ONE_FRAME);
}
