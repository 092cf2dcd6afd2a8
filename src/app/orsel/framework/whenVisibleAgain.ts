import { reaction } from 'mobx';
import type { StoreCore } from './StoreCore';

/**
 * For what others may have changed meanwhile, as a message may have been missed: runs `work` whenever the user
 * sees the store's screen again, after another screen or another app, and whenever the network is back. A `Loaded`
 * does so by `follow`.
 */
export function whenVisibleAgain(store: StoreCore, work: () => unknown): void {
  store.untilUnmount(
    reaction(
      () => store.isVisible && store.isNetwork,
      (isVisibleAgain) => void (isVisibleAgain && work()),
    ),
  );
}
