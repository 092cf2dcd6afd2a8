import { EventType } from '@orsel/foundation/constants/EventType';
import type { BasePageStore } from '../BasePageStore';

/** Closes the store's screen, with all that lies above it, once the device has left the account. */
export function closeWithDevice(store: BasePageStore, { sn }: { readonly sn: string }): void {
  store.addListener(EventType.EVENT_TYPE_ON_DEVICE_GONE, (gone) => {
    if (gone === sn) {
      store.pageView.goBack();
    }
  });
}
