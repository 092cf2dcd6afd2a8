import { releasePendingPresses } from '@components/pendingPresses';
import { strings } from '@orsel/i18n/strings';
import { action, actionBound, observable, runInAction } from 'mobx';
import type { OverlaySlot } from '../overlay/OverlaySlot';
import type { PendingTasks } from '../PendingTasks';
import { LoadingIndicator } from './LoadingIndicator';
import type { LoadingOptions } from './LoadingOptions';
import { lateToasts, toasts } from './toasts';

/** Milliseconds after which whoever waits may leave. */
const DISMISS_DELAY_MS = 3000;

interface LoadingStore {
  readonly isNetwork: boolean;
  readonly isFocused: boolean;
  readonly pendingTasks: PendingTasks;
  untilUnmount(end: () => void): unknown;
}

/**
 * The loading indicator of one screen, for as long as a piece of its work takes. Most waits are short, so
 * at first nothing takes it away; then the user may give up what they wait for.
 */
export class LoadingController {
  @observable accessor canDismiss = false;
  /** Pieces of work, and how they are waited for. */
  private readonly pendingWork = observable.map<object, LoadingOptions>([], { deep: false });
  private dismissTimer: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly view: OverlaySlot,
    private readonly store: LoadingStore,
  ) {
    store.untilUnmount(toasts.pauseWhile(() => store.isFocused && this.pendingWork.size > 0));
  }

  /** Some of it can't be called back. */
  get isUncancellable(): boolean {
    return [...this.pendingWork.values()].some(({ isUncancellable }) => isUncancellable);
  }

  /** Whoever has no network need not wait to learn why nothing comes. */
  get message(): string {
    const own = [...this.pendingWork.values()].findLast(({ message }) => message !== undefined);
    const usual = this.store.isNetwork ? 'common.hubLoadingTitle' : 'errorMessage.networkError';
    return own?.message ?? strings(usual);
  }

  /** No toast need repeat it: whoever waits has been reading it for a while, or reads it of an earlier order. */
  isAlreadyShown(text: string): boolean {
    return (this.canDismiss && this.message === text) || lateToasts.current?.text === text;
  }

  @action begin(work: object, options: LoadingOptions): void {
    if (this.pendingWork.size === 0) {
      this.dismissTimer = setTimeout(
        () =>
          runInAction(() => {
            this.canDismiss = true;
          }),
        DISMISS_DELAY_MS,
      );
    }
    this.pendingWork.set(work, options);
    this.view.show(<LoadingIndicator loading={this} />, () => this.canDismiss && this.dismiss());
  }

  @action end(work: object): void {
    if (this.pendingWork.delete(work) && this.pendingWork.size === 0) {
      this.hide();
    }
  }

  /** The work goes on, but the user sees nothing more of it here. */
  @actionBound dismiss(): void {
    const works = [...this.pendingWork.values()];
    this.pendingWork.clear();
    this.hide();
    this.store.pendingTasks.cancelAll();
    releasePendingPresses();
    for (const { onDismiss } of works) {
      onDismiss?.();
    }
  }

  @action private hide(): void {
    clearTimeout(this.dismissTimer);
    this.canDismiss = false;
    this.view.hide();
  }
}
