import { strings } from '@orsel/i18n/strings';
import { action, actionBound, observable, runInAction } from 'mobx';
import type { OverlaySlot } from '../overlay/OverlaySlot';
import type { Ways } from '../Ways';
import { LoadingIndicator } from './LoadingIndicator';
import type { LoadingOptions } from './LoadingOptions';
import { toasts } from './toasts';

/** Milliseconds after which whoever waits may leave. */
const PATIENCE = 3000;

interface WaitingStore {
  readonly isNetwork: boolean;
  readonly isInFront: boolean;
  readonly ways: Ways;
  untilUnmount(end: () => void): unknown;
}

/** What the user has left at one time, of which something is still under way. */
interface LeftWorks {
  readonly at: number;
  readonly works: Map<object, LoadingOptions>;
  readonly takeUpAgain: () => void;
}

/**
 * The loading indicator of one screen, for as long as a piece of its work takes. Most waits are short, so
 * at first nothing takes it away; then the user may give up what they wait for.
 */
export class Waiting {
  @observable accessor canBeLeft = false;
  /** Pieces of work, and how they are waited for. */
  private readonly awaited = observable.map<object, LoadingOptions>([], { deep: false });
  private left: readonly LeftWorks[] = [];
  private patience: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly view: OverlaySlot,
    private readonly store: WaitingStore,
  ) {
    store.untilUnmount(toasts.waitBehind(() => store.isInFront && this.awaited.size > 0));
  }

  /** Whoever has no network need not wait to learn why nothing comes. */
  get message(): string {
    const own = [...this.awaited.values()].findLast(({ message }) => message !== undefined);
    const usual = this.store.isNetwork ? 'common.hubLoadingTitle' : 'errorMessage.networkError';
    return own?.message ?? strings(usual);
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
    this.left = this.left.filter(({ works }) => !works.delete(work) || works.size > 0);
    if (this.awaited.delete(work) && this.awaited.size === 0) {
      this.hide();
    }
  }

  /** The work goes on, but the user sees nothing more of it here. */
  @actionBound leave(): void {
    const works = new Map(this.awaited);
    this.awaited.clear();
    this.hide();
    this.left = [...this.left, { at: Date.now(), works, takeUpAgain: this.store.ways.giveUp() }];
    for (const { onLeave } of works.values()) {
      onLeave?.();
    }
  }

  /** The user asks once more for what their press at the time `begun` has led to: what they left first since. */
  @action return(begun: number): void {
    const wanted = this.left.find(({ at }) => at >= begun);
    if (wanted) {
      this.left = this.left.filter((other) => other !== wanted);
      wanted.takeUpAgain();
      for (const [work, options] of wanted.works) {
        this.begin(work, options);
      }
    }
  }

  @action private hide(): void {
    clearTimeout(this.patience);
    this.canBeLeft = false;
    this.view.hide();
  }
}
