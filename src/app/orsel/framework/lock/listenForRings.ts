import { parseNoticeDetails } from '@orsel/cloud/push/parseNoticeDetails';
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

/** Types of notifications about a ring at the door. */
export const ringNoticeTypes: ReadonlySet<number> = new Set([TOLVIN, D1, GENERAL]);

/** Returns the device ID of a General lock, or the serial number of any other lock. */
export const ringingLockId = (notice: NoticeData): string | undefined =>
  Number(notice.type) === GENERAL
    ? stringOrUndefined(parseNoticeDetails(notice)?.deviceId)
    : notice.data;

const NAVIGATION_DELAY_MS = 20;

export interface RingOptions {
  /** Returns true if the screen may be replaced by the one of another visitor. */
  canBeReplaced: () => boolean;
  /** Called when the user taps a notification about a visitor at the lock of this screen. */
  onOwnDoorNotice?: (notice: NoticeData) => void;
  /** ID of the visit on the screen. Empty if there is no visitor, undefined if that isn't known yet. */
  tid?: () => string | undefined;
}

/** Handles tapped notifications about visitors while a screen with a door is open. */
export function listenForRings(
  store: BasePageStore,
  card: CardDeviceInfoModel | undefined,
  { canBeReplaced, onOwnDoorNotice, tid }: RingOptions,
): void {
  /** When this screen closes, the home screen gets this notification and shows the visitor. */
  let pendingNotice: NoticeData | undefined;
  registerDoorScreen(store, card?.sn ?? '', tid);
  store.addCleanup(() => {
    if (pendingNotice) {
      reemitNotice(pendingNotice);
    }
  });
  store.addListener(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, (notice) => {
    const lockId = ringNoticeTypes.has(Number(notice.type)) && ringingLockId(notice);
    if (!lockId || !store.isFocused) {
      return;
    }
    const isOwnDoor = lockId === card?.deviceId || lockId === card?.sn;
    if (isOwnDoor && onOwnDoorNotice) {
      onOwnDoorNotice(notice);
    } else if (!canBeReplaced()) {
      // A ring at this door needs no message, because the screen already shows the door.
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

/**
 * Emits the notification again, for the home screen or the next screen with a door. Delayed until navigation
 * has updated which screen is focused.
 */
export function reemitNotice(notice: NoticeData) {
  setTimeout(
    () => AppEventBus.emit(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, notice),
    NAVIGATION_DELAY_MS,
  );
}
