import type { StoreCore } from '@orsel/framework/StoreCore';
import { reaction } from 'mobx';

/** Runs `work` now, and again whenever the user comes back to the screen. */
export function whenInFront(store: StoreCore, work: () => unknown): void {
  store.untilUnmount(
    reaction(
      () => store.isInFront,
      (isInFront) => void (isInFront && work()),
      { fireImmediately: true },
    ),
  );
}
