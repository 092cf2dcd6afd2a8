/*
 * Handles messages from a lock's settings pages: the shared temporary password commands, plus one
 * that takes a changed device name from the page and announces it on the app-wide event bus.
 */
import { EventType } from '@orsel/foundation/constants/EventType';
import { webPages } from '@orsel/foundation/constants/webPages';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { stringOrUndefined } from '@orsel/foundation/utils/parseJsonObject';
import type { PageCommands } from '../bridge/PageCommand';
import { WebPageStore } from '../WebPageStore';
import { tempPasswordCommands } from './tempPasswordCommands';

/** Store for the pages with a lock's settings and temporary passwords. */
export class SettingWebViewPageStore extends WebPageStore {
  protected override readonly pageCommands: PageCommands = {
    ...tempPasswordCommands(this),
    [webPages.H5_MESSAGE_CMD.H5_TO_MINI_APP_CHANGE_DEVICE_NAME]({ data }) {
      const name = stringOrUndefined(data);
      // Without a non-empty name, neither event is emitted. This handler doesn't answer the page
      // in either case.
      if (name) {
        AppEventBus.emit(EventType.EVENT_TYPE_ON_CHANGE_DEVICE_NAME, name);
        AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE);
      }
    },
  };
}
