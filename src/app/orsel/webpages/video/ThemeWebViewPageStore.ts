import { webPages } from '@orsel/foundation/constants/webPages';
import type { PageCommands } from '../bridge/PageCommand';
import { WebPageStore } from '../WebPageStore';

/** Store for the page that crops a picture for a lock. The app doesn't open this page. */
export class ThemeWebViewPageStore extends WebPageStore {
  protected override readonly pageCommands: PageCommands = {
    [webPages.H5_MESSAGE_CMD.H5_TO_MINI_APP_THEME_CREATE_FAILED]: () => this.pageView.goBack(),
  };
}
