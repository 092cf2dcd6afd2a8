import type { PushEvent } from '@orsel/cloud/push/PushEvent';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { notifications } from '@orsel/foundation/constants/notifications';
import type { BasePageStore } from '../BasePageStore';

const { HOME_PUSH_TYPE_SHOW_EXIT_LOGIN_POP: SIGNED_IN_ELSEWHERE } = notifications;

/** False for messages that don't name a lock, because they may be about this one. */
export const isAboutOtherLock = ({ deviceId }: PushEvent, card: CardDeviceInfoModel) =>
  deviceId !== undefined && deviceId !== card.deviceId;

/**
 * Runs `work` for each push message about the lock while the screen is visible. Push messages may get lost,
 * so combine this with `whenVisibleOrOnlineAgain`.
 */
export function whenLockPushArrives(
  store: BasePageStore,
  card: CardDeviceInfoModel,
  work: () => unknown,
): void {
  store.addListener(EventType.EVENT_TYPE_ON_RECEIVE_PUSH_MESSAGE, (push) => {
    // After a sign-in on another phone, requests would fail.
    if (store.isVisible && !isAboutOtherLock(push, card) && push.type !== SIGNED_IN_ELSEWHERE) {
      work();
    }
  });
}
