import { reaction } from 'mobx';
import type { StoreCore } from './StoreCore';

/**
 * Runs `work` each time the screen becomes visible again or the phone is online again. Use it for data that
 * other users can change. For a `Loadable`, call `refreshOnReturn` instead.
 */
export function whenVisibleOrOnlineAgain(store: StoreCore, work: () => unknown): void {
  store.addCleanup(
    reaction(
      () => store.isVisible && store.isNetwork,
      (isVisibleAgain) => void (isVisibleAgain && work()),
    ),
  );
}
