/*
 * Shows the message timeline below a header, as a page inside a tab. The constructor creates the
 * store, which loads the messages as the page mounts, and `render` only hands its list on. The
 * status bar is translucent and transparent, so the app draws behind it.
 */
import { Page } from '@components/Page';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { Header } from '@orsel/framework/header/Header';
import type { ScreenProps } from '@orsel/framework/routes';
import { setStatusBar } from '@orsel/framework/setStatusBar';
import { strings } from '@orsel/i18n/strings';
import { CardMessagePageStore } from './CardMessagePageStore';
import { MessageTimeline } from './MessageTimeline';

/** Tab with the user's messages. */
@setStatusBar({ translucent: true, backgroundColor: 'transparent' })
export class CardMessagePage extends BaseComponent<CardMessagePageStore> {
  constructor(props: ScreenProps) {
    super(props, new CardMessagePageStore());
  }

  override render() {
    return (
      <Page inTab fill header={<Header color={COLOR.background} />}>
        <MessageTimeline
          messages={this.store.messages}
          emptyText={strings('cardMessage.msgEmpty')}
        />
      </Page>
    );
  }
}
