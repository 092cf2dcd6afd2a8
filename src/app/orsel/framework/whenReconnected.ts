import { reaction } from 'mobx';
import type { StoreCore } from './StoreCore';

/** Runs `work` each time the phone is online again, until the screen unmounts. */
export function whenReconnected(store: StoreCore, work: () => unknown): void {
  store.addCleanup(
    reaction(
      () => store.isNetwork,
      (isConnected) => void (isConnected && work()),
    ),
  );
}
