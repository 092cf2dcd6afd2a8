import { EventType } from '@orsel/foundation/constants/EventType';
import type { BasePageStore } from '../BasePageStore';

/** Closes the store's screen, with all that lies above it, once the device has left the account, or may not be used. */
export function goBackWhenDeviceRemoved(
  store: BasePageStore,
  { sn }: { readonly sn: string },
): void {
  const close = (closed: string) => {
    if (closed === sn) {
      store.pageView.goBack();
    }
  };
  store.addListener(EventType.EVENT_TYPE_ON_DEVICE_GONE, close);
  store.addListener(EventType.EVENT_TYPE_ON_DEVICE_FORBIDDEN, close);
}
