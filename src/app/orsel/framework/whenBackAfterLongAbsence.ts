import { reaction } from 'mobx';
import { deferUntilFocused } from './deferUntilFocused';
import type { StoreCore } from './StoreCore';

/** After a short absence, the screen should look as the user left it. */
const LONG_ABSENCE_MS = 300_000;

/**
 * Runs `work` when the user returns to the screen after being away from the app for more than five minutes.
 */
export function whenBackAfterLongAbsence(store: StoreCore, work: () => unknown): void {
  let leftAt = Date.now();
  const schedule = deferUntilFocused(store, work);
  store.addCleanup(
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
