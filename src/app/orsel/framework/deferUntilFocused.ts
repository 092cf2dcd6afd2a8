import { when } from 'mobx';
import type { StoreCore } from './StoreCore';

/** Gives what plans `work` for when the store's screen is in front. However often it is planned, it runs once. */
export function deferUntilFocused(store: StoreCore, work: () => unknown): () => void {
  let cancel = () => {};
  return () => {
    cancel();
    cancel = store.untilUnmount(when(() => store.isFocused, work));
  };
}
