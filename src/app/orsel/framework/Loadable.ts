import type { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { actionBound, observable, observableRef } from 'mobx';
import type { BasePageStore } from './BasePageStore';
import { whenReconnected } from './whenReconnected';
import { whenSeenAgain } from './whenVisibleAgain';

/**
 * One thing that a screen reads and shows. What could not be fetched comes by itself when the network is
 * back; a former value stays until there is a new one. `LoadedView` draws it in each of its states:
 *
 *     readonly about = new Loaded(this, () => locks.about(this.card));
 *     override componentDidMount() { this.about.load(); }
 */
export class Loaded<Data> {
  /** Nothing until it has come once. */
  @observableRef accessor value: Data | undefined;
  @observable accessor state: 'loading' | 'failed' | 'ready' = 'loading';

  /** Why it could not be fetched, if the user may know. */
  @observable accessor reason: string | undefined;
  /** A `LoadedView` tells the reason, as long as there is nothing else to show. */
  hasView = false;

  private awaited: Operation<Data> | undefined;
  private isFollowed = false;

  constructor(
    private readonly store: BasePageStore,
    private readonly ask: () => Operation<Data>,
    /** For what the screen has to do about it beside telling it. */
    private readonly onFailure?: (failure: BaseException) => void,
  ) {
    whenReconnected(store, () => {
      if (this.state === 'failed' && !this.isFollowed) {
        this.load();
      }
    });
  }

  /** For what others may change meanwhile: `read` runs whenever `whenSeenAgain` does. */
  follow(read: () => unknown = this.load): void {
    this.isFollowed = true;
    whenSeenAgain(this.store, read);
  }

  /** Asks anew; the answers to all earlier questions are void. */
  @actionBound load(): Promise<void> {
    return this.begin(false);
  }

  /** For who pulls the screen down: they hear of a failure also where a former value stays. */
  @actionBound refresh(): Promise<void> {
    return this.begin(true);
  }

  /** It is known from elsewhere. The answers to all earlier questions are void. */
  @actionBound take(value: Data): void {
    this.awaited = undefined;
    this.value = value;
    this.state = 'ready';
  }

  @actionBound protected fail(failure: BaseException): void {
    this.state = 'failed';
    this.reason = failure.displayMessage || undefined;
    this.onFailure?.(failure);
  }

  private async begin(isAsked: boolean) {
    this.state = 'loading';
    const question = this.ask();
    this.awaited = question;
    await question;
    if (this.awaited === question) {
      // A view shows the failure, or what was there before.
      const isShown = hasContent(this.value) ? !isAsked : this.hasView;
      await this.store.request(question, {
        take: this.take,
        onFailure: this.fail,
        isAsked: false,
        isShown,
      });
    }
  }
}

/** Whether there is anything to show. */
export const hasContent = <Data>(value: Data): value is NonNullable<Data> =>
  value !== undefined && value !== null && !(Array.isArray(value) && value.length === 0);
