import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { notifications } from '@orsel/foundation/constants/notifications';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { toVisitor } from './toVisitor';
import { visitorAt } from './visitorAt';

const ringing: ReadonlySet<number> = new Set([
  notifications.HOME_NOTIFY_TYPE_REMOTE_UNLOCK,
  notifications.HOME_NOTIFY_TYPE_REMOTE_UNLOCK_D1,
  notifications.HOME_NOTIFY_TYPE_REMOTE_UNLOCK_GENERAL,
]);

/**
 * Whoever rings now takes the place of a screen that deals with their door, once the user has tapped the
 * notification. The home screen leaves that to such screens. `givesWay`: no other visitor waits there.
 */
export function followNextRing(
  store: BasePageStore,
  card: CardDeviceInfoModel,
  givesWay: () => boolean,
): void {
  store.addListener(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, ({ type }) => {
    if (ringing.has(Number(type)) && store.isInFront && givesWay()) {
      store.request(visitorAt(card), (next) => {
        if (next) {
          toVisitor(store, card, next);
        }
      });
    }
  });
}
