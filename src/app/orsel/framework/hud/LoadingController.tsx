import { endWaits } from '@components/pendingPresses';
import { strings } from '@orsel/i18n/strings';
import { action, actionBound, observable, runInAction } from 'mobx';
import type { OverlaySlot } from '../overlay/OverlaySlot';
import type { Ways } from '../PendingTasks';
import { LoadingIndicator } from './LoadingIndicator';
import type { LoadingOptions } from './LoadingOptions';
import { lateNews, toasts } from './toasts';

/** Milliseconds after which whoever waits may leave. */
const PATIENCE = 3000;

interface WaitingStore {
  readonly isNetwork: boolean;
  readonly isInFront: boolean;
  readonly ways: Ways;
  untilUnmount(end: () => void): unknown;
}

/**
 * The loading indicator of one screen, for as long as a piece of its work takes. Most waits are short, so
 * at first nothing takes it away; then the user may give up what they wait for.
 */
export class Waiting {
  @observable accessor canBeLeft = false;
  /** Pieces of work, and how they are waited for. */
  private readonly awaited = observable.map<object, LoadingOptions>([], { deep: false });
  private patience: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly view: OverlaySlot,
    private readonly store: WaitingStore,
  ) {
    store.untilUnmount(toasts.waitBehind(() => store.isInFront && this.awaited.size > 0));
  }

  /** Some of it can't be called back. */
  get isOrder(): boolean {
    return [...this.awaited.values()].some(({ isOrder }) => isOrder);
  }

  /** Whoever has no network need not wait to learn why nothing comes. */
  get message(): string {
    const own = [...this.awaited.values()].findLast(({ message }) => message !== undefined);
    const usual = this.store.isNetwork ? 'common.hubLoadingTitle' : 'errorMessage.networkError';
    return own?.message ?? strings(usual);
  }

  /** No toast need repeat it: whoever waits has been reading it for a while, or reads it of an earlier order. */
  hasSaid(text: string): boolean {
    return (this.canBeLeft && this.message === text) || lateNews.current?.text === text;
  }

  @action begin(work: object, options: LoadingOptions): void {
    if (this.awaited.size === 0) {
      this.patience = setTimeout(
        () =>
          runInAction(() => {
            this.canBeLeft = true;
          }),
        PATIENCE,
      );
    }
    this.awaited.set(work, options);
    this.view.show(<LoadingIndicator waiting={this} />, () => this.canBeLeft && this.leave());
  }

  @action end(work: object): void {
    if (this.awaited.delete(work) && this.awaited.size === 0) {
      this.hide();
    }
  }

  /** The work goes on, but the user sees nothing more of it here. */
  @actionBound leave(): void {
    const works = [...this.awaited.values()];
    this.awaited.clear();
    this.hide();
    this.store.ways.giveUp();
    endWaits();
    for (const { onLeave } of works) {
      onLeave?.();
    }
  }

  @action private hide(): void {
    clearTimeout(this.patience);
    this.canBeLeft = false;
    this.view.hide();
  }
}
