import { onSignOut } from '@orsel/foundation/session/signOutCallbacks';
import { timestampToDate } from '@orsel/foundation/utils/DateTimeUtils';
import { when } from 'mobx';
import { isAppInactive, toasts } from '../hud/toasts';
import { anyNonDoorScreen } from '../lock/doorScreens';
import { OverlaySlot } from '../overlay/OverlaySlot';
import { runAsAction } from '../screen/runAsAction';
import { WarnPopup, type WarnPopupOptions } from './WarnPopup';

/** They stay until they have been read. */
export type AlertOptions = Omit<WarnPopupOptions, 'cancelable' | 'duration'>;

const view = new OverlaySlot(anyNonDoorScreen);

/** The first one is on show. */
let queue: AlertOptions[] = [];

function clearQueue() {
  queue = [];
  view.hide();
}

const show = (news: AlertOptions) =>
  view.prompt((close) => (
    <WarnPopup
      {...news}
      close={(handler) => {
        close();
        runAsAction(handler);
      }}
    />
  ));

/**
 * For what has happened meanwhile. Each waits until those before it have been read, for one of them may be an
 * alarm; the same once more is no news.
 */
export async function queueAlert(news: AlertOptions): Promise<void> {
  const own = queue;
  const { headerTitle, content } = news;
  const subTitle = isAppInactive() ? timestampToDate(Date.now()) : undefined;
  const known = own.find((other) => other.headerTitle === headerTitle && other.content === content);
  if (known) {
    const isStale = known.subTitle !== subTitle;
    known.subTitle = subTitle;
    if (isStale && known === own[0] && view.isOpen) {
      // It is shown anew.
      own.unshift(known);
      view.hide();
    }
    return;
  }
  onSignOut(clearQueue);
  own.push({ ...news, subTitle });
  if (own.length > 1) {
    return;
  }
  while (own[0] && own === queue) {
    if (toasts.current || isAppInactive()) {
      // A toast would go, and somebody has asked for what it says.
      await when(() => !toasts.current && !isAppInactive());
    } else {
      await show(own[0]);
      own.shift();
    }
  }
}
