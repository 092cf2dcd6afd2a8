import { releasePendingPresses } from '@components/pendingPresses';
import { strings } from '@orsel/i18n/strings';
import { action, actionBound, observable, runInAction } from 'mobx';
import type { OverlaySlot } from '../overlay/OverlaySlot';
import type { PendingTasks } from '../PendingTasks';
import { LoadingIndicator } from './LoadingIndicator';
import type { LoadingOptions } from './LoadingOptions';
import { lateToasts, toasts } from './toasts';

/** Milliseconds before the user can cancel the wait. */
const DISMISS_DELAY_MS = 3000;

interface LoadingStore {
  readonly isNetwork: boolean;
  readonly isFocused: boolean;
  readonly pendingTasks: PendingTasks;
  addCleanup(end: () => void): unknown;
}

/** Controls the loading indicator of a screen. It shows while any work is pending. */
export class LoadingController {
  /** True once the indicator has shown for a few seconds. The user can then stop waiting. */
  @observable accessor canStopWaiting = false;
  private readonly pendingWork = observable.map<object, LoadingOptions>([], { deep: false });
  private dismissTimer: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly view: OverlaySlot,
    private readonly store: LoadingStore,
  ) {
    store.addCleanup(toasts.pauseWhile(() => store.isFocused && this.pendingWork.size > 0));
  }

  /** True if some of the pending work can't be undone. The user can stop waiting, but the work continues. */
  get isUncancellable(): boolean {
    return [...this.pendingWork.values()].some(({ isUncancellable }) => isUncancellable);
  }

  get message(): string {
    const custom = [...this.pendingWork.values()].findLast(({ message }) => message !== undefined);
    const defaultKey = this.store.isNetwork
      ? 'common.hubLoadingTitle'
      : 'errorMessage.networkError';
    return custom?.message ?? strings(defaultKey);
  }

  /** True if the loading indicator has shown this text for a while, or if `lateToasts` shows it. */
  isAlreadyShown(text: string): boolean {
    return (this.canStopWaiting && this.message === text) || lateToasts.current?.text === text;
  }

  @action begin(work: object, options: LoadingOptions): void {
    if (this.pendingWork.size === 0) {
      this.dismissTimer = setTimeout(
        () =>
          runInAction(() => {
            this.canStopWaiting = true;
          }),
        DISMISS_DELAY_MS,
      );
    }
    this.pendingWork.set(work, options);
    // The back key does the same as the cancel button.
    this.view.show(
      <LoadingIndicator loading={this} />,
      () => this.canStopWaiting && this.dismiss(),
    );
  }

  @action end(work: object): void {
    if (this.pendingWork.delete(work) && this.pendingWork.size === 0) {
      this.hide();
    }
  }

  /** Hides the indicator. The work continues, but its results no longer open or close anything. */
  @actionBound dismiss(): void {
    const options = [...this.pendingWork.values()];
    this.pendingWork.clear();
    this.hide();
    this.store.pendingTasks.cancelAll();
    releasePendingPresses();
    for (const { onDismiss } of options) {
      onDismiss?.();
    }
  }

  @action private hide(): void {
    clearTimeout(this.dismissTimer);
    this.canStopWaiting = false;
    this.view.hide();
  }
}
