import { EventType } from '@orsel/foundation/constants/EventType';
import type { BasePageStore } from '../BasePageStore';

/**
 * Closes the screen, and the screens that it has opened, when the device is removed from the account or the
 * user loses access.
 */
export function goBackWhenDeviceRemoved(
  store: BasePageStore,
  { sn }: { readonly sn: string },
): void {
  const close = (removedSn: string) => {
    if (removedSn === sn) {
      store.pageView.goBack();
    }
  };
  store.addListener(EventType.EVENT_TYPE_ON_DEVICE_GONE, close);
  store.addListener(EventType.EVENT_TYPE_ON_DEVICE_FORBIDDEN, close);
}
