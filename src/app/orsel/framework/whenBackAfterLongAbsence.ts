import { reaction } from 'mobx';
import { deferUntilFocused } from './deferUntilFocused';
import type { StoreCore } from './StoreCore';

/** In milliseconds. Who has only answered a message meanwhile is to find their place again. */
const LONG_ABSENCE_MS = 300_000;

/**
 * Runs `work` when the user has been away from the app for a while, and sees the store's screen again: what
 * stands there may be hours old.
 */
export function whenBackAfterLongAbsence(store: StoreCore, work: () => unknown): void {
  let leftAt = Date.now();
  const schedule = deferUntilFocused(store, work);
  store.untilUnmount(
    reaction(
      () => store.appStateActive,
      (isActive) => {
        if (!isActive) {
          leftAt = Date.now();
        } else if (Date.now() - leftAt > LONG_ABSENCE_MS) {
          schedule();
        }
      },
    ),
  );
}
