import { parseNoticeData } from '@orsel/cloud/push/parseNoticeData';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { notifications } from '@orsel/foundation/constants/notifications';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import type { NoticeData } from '@orsel/foundation/session/NoticeData';
import { stringOrUndefined } from '@orsel/foundation/utils/parseJsonObject';
import { strings } from '@orsel/i18n/strings';
import type { BasePageStore } from '../BasePageStore';
import { registerDoorScreen } from './doorScreens';

const {
  HOME_NOTIFY_TYPE_REMOTE_UNLOCK: TOLVIN,
  HOME_NOTIFY_TYPE_REMOTE_UNLOCK_D1: D1,
  HOME_NOTIFY_TYPE_REMOTE_UNLOCK_GENERAL: GENERAL,
} = notifications;

/** The types of the notices that somebody has rung. */
export const ringNoticeTypes: ReadonlySet<number> = new Set([TOLVIN, D1, GENERAL]);

/** At which lock somebody has rung: the device id of a General lock, the serial of any other. */
export const ringingLockId = (notice: NoticeData): string | undefined =>
  Number(notice.type) === GENERAL
    ? stringOrUndefined(parseNoticeData(notice)?.deviceId)
    : notice.data;

/** Milliseconds. */
const FRAME_MS = 20;

export interface RingOptions {
  /** No other visitor waits on this screen. */
  canBeReplaced: () => boolean;
  /** Somebody has rung at the screen's own door. Without it the home screen leads there as well. */
  onOwnDoorRing?: (notice: NoticeData) => void;
  /** The `tid` of the visitor whom the screen is about: empty for nobody, nothing while it isn't known. */
  tid?: () => string | undefined;
}

/**
 * For a screen that deals with a door. While it is in front the home screen leads to no visitor, so it
 * answers whoever taps the notification of one.
 */
export function listenForRings(
  store: BasePageStore,
  card: CardDeviceInfoModel | undefined,
  { canBeReplaced, onOwnDoorRing, tid }: RingOptions,
): void {
  let pendingNotice: NoticeData | undefined;
  registerDoorScreen(store, card?.sn ?? '', tid);
  store.untilUnmount(() => {
    if (pendingNotice) {
      reemitNotice(pendingNotice);
    }
  });
  store.addListener(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, (notice) => {
    const lock = ringNoticeTypes.has(Number(notice.type)) && ringingLockId(notice);
    if (!lock || !store.isFocused) {
      return;
    }
    const isOwnDoor = lock === card?.deviceId || lock === card?.sn;
    if (isOwnDoor && onOwnDoorRing) {
      onOwnDoorRing(notice);
    } else if (!canBeReplaced()) {
      if (!isOwnDoor) {
        pendingNotice = notice;
        store.pageView.showHUDMessage(strings('cardHomePage.otherVisitorTip'));
      }
    } else {
      pendingNotice = notice;
      store.pageView.goBack();
    }
  });
}

/** For the home screen, or for the next visitor's. Only in a moment it is known which one is in front. */
export function reemitNotice(notice: NoticeData) {
  setTimeout(() => AppEventBus.emit(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, notice), FRAME_MS);
}
