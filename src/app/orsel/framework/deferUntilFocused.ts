import { when } from 'mobx';
import type { StoreCore } from './StoreCore';

/**
 * Returns a function that runs `work` as soon as the screen is focused. If the function is called several
 * times before that, `work` still runs only once.
 */
export function deferUntilFocused(store: StoreCore, work: () => unknown): () => void {
  let cancel = () => {};
  return () => {
    cancel();
    cancel = store.addCleanup(when(() => store.isFocused, work));
  };
}
