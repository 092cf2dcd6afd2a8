import type { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { actionBound, observable, observableRef } from 'mobx';
import type { BasePageStore } from './BasePageStore';
import { whenReconnected } from './whenReconnected';
import { whenVisibleAgain } from './whenVisibleAgain';

/**
 * One thing that a screen reads and shows. What could not be fetched comes by itself when the network is
 * back; a former value stays until there is a new one. `LoadedView` draws it in each of its states:
 *
 *     readonly about = new Loaded(this, () => locks.about(this.card));
 *     override componentDidMount() { this.about.load(); }
 */
export class Loadable<Data> {
  /** Nothing until it has come once. */
  @observableRef accessor value: Data | undefined;
  @observable accessor state: 'loading' | 'failed' | 'ready' = 'loading';

  /** Why it could not be fetched, if the user may know. */
  @observable accessor errorMessage: string | undefined;
  /** A `LoadedView` tells the reason, as long as there is nothing else to show. */
  hasView = false;

  private latestRequest: Operation<Data> | undefined;
  private isRefreshedOnReturn = false;

  constructor(
    private readonly store: BasePageStore,
    private readonly fetch: () => Operation<Data>,
    /** For what the screen has to do about it beside telling it. */
    private readonly onFailure?: (failure: BaseException) => void,
  ) {
    whenReconnected(store, () => {
      if (this.state === 'failed' && !this.isRefreshedOnReturn) {
        this.load();
      }
    });
  }

  /** For what others may change meanwhile: `read` runs whenever `whenSeenAgain` does. */
  refreshOnReturn(refresh: () => unknown = this.load): void {
    this.isRefreshedOnReturn = true;
    whenVisibleAgain(this.store, refresh);
  }

  /** Asks anew; the answers to all earlier questions are void. */
  @actionBound load(): Promise<void> {
    return this.startRequest(false);
  }

  /** For who pulls the screen down: they hear of a failure also where a former value stays. */
  @actionBound refresh(): Promise<void> {
    return this.startRequest(true);
  }

  /** It is known from elsewhere. The answers to all earlier questions are void. */
  @actionBound setValue(value: Data): void {
    this.latestRequest = undefined;
    this.value = value;
    this.state = 'ready';
  }

  @actionBound protected setFailure(failure: BaseException): void {
    this.state = 'failed';
    this.errorMessage = failure.displayMessage || undefined;
    this.onFailure?.(failure);
  }

  private async startRequest(isUserInitiated: boolean) {
    this.state = 'loading';
    const request = this.fetch();
    this.latestRequest = request;
    await request;
    if (this.latestRequest === request) {
      // A view shows the failure, or what was there before.
      const shouldSkipToast = hasContent(this.value) ? !isUserInitiated : this.hasView;
      await this.store.request(request, {
        onSuccess: this.setValue,
        onFailure: this.setFailure,
        isUserInitiated: false,
        shouldSkipToast,
      });
    }
  }
}

/** Whether there is anything to show. */
export const hasContent = <Data>(value: Data): value is NonNullable<Data> =>
  value !== undefined && value !== null && !(Array.isArray(value) && value.length === 0);
