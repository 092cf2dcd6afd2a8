import { when } from 'mobx';
import type { StoreCore } from './StoreCore';

/**
 * Returns a function that runs `work` when the screen is focused. Several calls before that run it only once.
 */
export function deferUntilFocused(store: StoreCore, work: () => unknown): () => void {
  let cancel = () => {};
  return () => {
    cancel();
    cancel = store.untilUnmount(when(() => store.isFocused, work));
  };
}
