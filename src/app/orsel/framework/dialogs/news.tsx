import { endWithAccount } from '@orsel/foundation/session/accountServices';
import { when } from 'mobx';
import { toasts } from '../hud/toasts';
import { afterVisitors } from '../lock/doors';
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
  if (own.some((other) => other.headerTitle === headerTitle && other.content === content)) {
    return;
  }
  endWithAccount(forget);
  own.push(news);
  if (own.length > 1) {
    return;
  }
  while (own[0] && own === line) {
    if (toasts.current) {
      // It would go, and somebody has asked for what it says.
      await when(() => !toasts.current);
    } else {
      await show(own[0]);
      own.shift();
    }
  }
}
