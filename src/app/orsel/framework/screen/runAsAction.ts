import { runInAction } from 'mobx';

/** Handlers of pop-ups come from stores, and change their fields. */
export function runAsAction(handler?: () => void): void {
  if (handler) {
    runInAction(handler);
  }
}
