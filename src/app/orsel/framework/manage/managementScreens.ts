import { observable, runInAction } from 'mobx';
import type { OverlayScreen } from '../overlay/OverlaySlot';
import type { StoreCore } from '../StoreCore';

/** Those of the open screens on which a device is managed. */
const stores = observable.set<StoreCore>([], { deep: false });

export function registerManagementScreen(store: StoreCore): void {
  runInAction(() => stores.add(store));
  store.untilUnmount(() => runInAction(() => stores.delete(store)));
}

/**
 * For pop-ups that concern the whole stay with the device, not the one screen that watches over it: they show
 * on whichever of its screens the user is, but never over a visitor.
 */
export const anyManagementScreen = (store: StoreCore): OverlayScreen => ({
  get isFocused() {
    return [...stores].some(({ isFocused }) => isFocused);
  },
  untilUnmount: (end) => store.untilUnmount(end),
});
