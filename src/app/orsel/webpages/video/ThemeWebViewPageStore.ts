import { webPages } from '@orsel/foundation/constants/webPages';
import type { PageCommands } from '../bridge/PageCommand';
import { WebPageStore } from '../WebPageStore';

/** The page on which a picture is cut for a lock. */
export class ThemeWebViewPageStore extends WebPageStore {
  protected override readonly pageCommands: PageCommands = {
    [webPages.H5_MESSAGE_CMD.H5_TO_MINI_APP_THEME_CREATE_FAILED]: () => this.pageView.goBack(),
  };
}
