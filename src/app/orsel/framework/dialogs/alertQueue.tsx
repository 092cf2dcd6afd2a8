import { endWithAccount } from '@orsel/foundation/session/signOutCallbacks';
import { timestampToDate } from '@orsel/foundation/utils/DateTimeUtils';
import { when } from 'mobx';
import { isReaderAway, toasts } from '../hud/toasts';
import { afterVisitors } from '../lock/doorScreens';
import { OverlaySlot } from '../overlay/OverlaySlot';
import { runAsAction } from '../screen/runAsAction';
import { WarnPopup, type WarnPopupOptions } from './WarnPopup';

/** They stay until they have been read. */
export type News = Omit<WarnPopupOptions, 'cancelable' | 'duration'>;

const view = new OverlaySlot(afterVisitors);

/** The first one is on show. */
let line: News[] = [];

function forget() {
  line = [];
  view.hide();
}

const show = (news: News) =>
  view.ask((close) => (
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
export async function tellNews(news: News): Promise<void> {
  const own = line;
  const { headerTitle, content } = news;
  const subTitle = isReaderAway() ? timestampToDate(Date.now()) : undefined;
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
  endWithAccount(forget);
  own.push({ ...news, subTitle });
  if (own.length > 1) {
    return;
  }
  while (own[0] && own === line) {
    if (toasts.current || isReaderAway()) {
      // A toast would go, and somebody has asked for what it says.
      await when(() => !toasts.current && !isReaderAway());
    } else {
      await show(own[0]);
      own.shift();
    }
  }
}
