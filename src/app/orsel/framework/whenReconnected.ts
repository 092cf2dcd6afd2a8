import { reaction } from 'mobx';
import type { StoreCore } from './StoreCore';

/** Runs `work` whenever the network is back, for as long as the store's screen is there. */
export function whenReconnected(store: StoreCore, work: () => unknown): void {
  store.untilUnmount(
    reaction(
      () => store.isNetwork,
      (isConnected) => void (isConnected && work()),
    ),
  );
}
