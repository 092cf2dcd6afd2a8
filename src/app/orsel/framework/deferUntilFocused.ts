import { when } from 'mobx';
import type { StoreCore } from './StoreCore';

/** Gives what plans `work` for when the store's screen is in front. However often it is planned, it runs once. */
export function onceInFront(store: StoreCore, work: () => unknown): () => void {
  let callOff = () => {};
  return () => {
    callOff();
    callOff = store.untilUnmount(when(() => store.isInFront, work));
  };
}
