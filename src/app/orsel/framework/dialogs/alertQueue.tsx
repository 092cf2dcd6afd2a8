import { onNextSignOut } from '@orsel/foundation/session/signOutCallbacks';
import { timestampToDate } from '@orsel/foundation/utils/DateTimeUtils';
import { when } from 'mobx';
import { isAppInactive, toasts } from '../hud/toasts';
import { anyNonDoorScreen } from '../lock/doorScreens';
import { OverlaySlot } from '../overlay/OverlaySlot';
import { runAsAction } from '../screen/runAsAction';
import { WarnPopup, type WarnPopupOptions } from './WarnPopup';

/** Alerts stay open until the user closes them. */
export type AlertOptions = Omit<WarnPopupOptions, 'cancelable' | 'duration'>;

/** Hidden while a screen shows a door, so that alerts don't cover a visitor. */
const view = new OverlaySlot(anyNonDoorScreen);

/** The first entry is the visible alert, or the next one to show. */
let queue: AlertOptions[] = [];

function clearQueue() {
  queue = [];
  view.hide();
}

const show = (alert: AlertOptions) =>
  view.prompt((close) => (
    <WarnPopup
      {...alert}
      close={(handler) => {
        close();
        runAsAction(handler);
      }}
    />
  ));

/**
 * Shows an alert about an event on whichever screen is open. Alerts queue up, so that none replaces an unread
 * one. Repeated alerts are merged.
 */
export async function queueAlert(alert: AlertOptions): Promise<void> {
  const currentQueue = queue;
  const { headerTitle, content } = alert;
  // An alert that arrives in the background says when it arrived.
  const subTitle = isAppInactive() ? timestampToDate(Date.now()) : undefined;
  const duplicate = currentQueue.find(
    (other) => other.headerTitle === headerTitle && other.content === content,
  );
  if (duplicate) {
    const isStale = duplicate.subTitle !== subTitle;
    duplicate.subTitle = subTitle;
    if (isStale && duplicate === currentQueue[0] && view.isOpen) {
      // Reopens the alert with the new time: puts it into the queue a second time and closes it. The loop
      // below then removes the first of the two entries and shows the other.
      currentQueue.unshift(duplicate);
      view.hide();
    }
    return;
  }
  onNextSignOut(clearQueue);
  currentQueue.push({ ...alert, subTitle });
  if (currentQueue.length > 1) {
    return;
  }
  // `clearQueue` replaces `queue` at sign-out, which ends this loop.
  while (currentQueue[0] && currentQueue === queue) {
    if (toasts.current || isAppInactive()) {
      // Toasts disappear by themselves, so an alert must not cover them.
      await when(() => !toasts.current && !isAppInactive());
    } else {
      await show(currentQueue[0]);
      currentQueue.shift();
    }
  }
}
