import { observable, runInAction } from 'mobx';
import type { OverlayScreen } from '../overlay/OverlaySlot';
import type { StoreCore } from '../StoreCore';

/** Stores of the open screens that manage a device. */
const stores = observable.set<StoreCore>([], { deep: false });

export function registerManagementScreen(store: StoreCore): void {
  runInAction(() => stores.add(store));
  store.addCleanup(() => runInAction(() => stores.delete(store)));
}

/**
 * Lets a popup show on any screen that manages the device. Other screens, e.g. with a visitor's call, hide
 * the popup.
 */
export const anyManagementScreen = (store: StoreCore): OverlayScreen => ({
  get isFocused() {
    return [...stores].some(({ isFocused }) => isFocused);
  },
  addCleanup: (stop) => store.addCleanup(stop),
});
