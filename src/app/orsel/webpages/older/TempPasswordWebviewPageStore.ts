/*
 * Connects the older temporary password screen to its page. The constructor builds the URL and
 * hands it to the base store; later messages reach the shared password commands or close the
 * screen.
 */
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { webPages } from '@orsel/foundation/constants/webPages';
import type { PageCommands } from '../bridge/PageCommand';
import { tempPasswordCommands } from '../locksettings/tempPasswordCommands';
import { createTempPasswordUrl } from '../pageUrl';
import { WebPageStore } from '../WebPageStore';

const { H5_MESSAGE_CMD: cmd, WEB_VIEW_TYPE: pageType } = webPages;

/** Of the shared commands, this page can only use the one that closes its screen. */
export class TempPasswordWebviewPageStore extends WebPageStore {
  override readonly name = 'TempPasswordWebviewPageStore';
  protected override readonly commonCommands: PageCommands = {
    [cmd.H5_TO_MINI_APP_EXIT_APP]: () => this.pageView.goBack(),
  };
  protected override readonly pageCommands = tempPasswordCommands(this);

  constructor(lockInfo: CardDeviceInfoModel | undefined) {
    // A local constant, because `this` can't be used before `super` and both arguments need the
    // same page.
    const page = { type: pageType.TEMP_PASSWORD, lockInfo };
    super(page, createTempPasswordUrl(page));
  }

  protected override get rootStoreKey() {
    return 'tempPasswordWebviewPageStore';
  }
}
