import { runInAction } from 'mobx';

/** Popup handlers come from stores and may change observable fields. */
export function runAsAction(handler?: () => void): void {
  if (handler) {
    runInAction(handler);
  }
}
