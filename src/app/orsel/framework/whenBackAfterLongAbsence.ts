import { reaction } from 'mobx';
import { onceInFront } from './deferUntilFocused';
import type { StoreCore } from './StoreCore';

/** In milliseconds. Who has only answered a message meanwhile is to find their place again. */
const LONG_AWAY = 300_000;

/**
 * Runs `work` when the user has been away from the app for a while, and sees the store's screen again: what
 * stands there may be hours old.
 */
export function whenReturned(store: StoreCore, work: () => unknown): void {
  let left = Date.now();
  const plan = onceInFront(store, work);
  store.untilUnmount(
    reaction(
      () => store.appStateActive,
      (isActive) => {
        if (!isActive) {
          left = Date.now();
        } else if (Date.now() - left > LONG_AWAY) {
          plan();
        }
      },
    ),
  );
}
