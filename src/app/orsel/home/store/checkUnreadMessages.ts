import { appWide } from '@orsel/appwide/AppWideController';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Config } from '@orsel/foundation/session/Config';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { isRead } from './isRead';

/** Shows the badge for new messages if the newest message is unread. */
export const checkUnreadMessages = (store: BasePageStore): Promise<unknown> =>
  store.request(appWide().getMyMessageList(1, 1), {
    onSuccess: ([newest]) => {
      if (newest && !isRead(newest)) {
        Config.getInstance().setHasNewMsg(true);
        AppEventBus.emit(EventType.EVENT_TYPE_ON_NEW_MESSAGE_CHANGE, true);
      }
    },
    isBackground: true,
  });
