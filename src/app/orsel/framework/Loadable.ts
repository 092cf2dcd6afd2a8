import type { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { actionBound, observable, observableRef } from 'mobx';
import type { BasePageStore } from './BasePageStore';
import { whenReconnected } from './whenReconnected';
import { whenVisibleOrOnlineAgain } from './whenVisibleOrOnlineAgain';

/**
 * A value that a screen loads and shows. Retries when the network is back, and keeps the old value while
 * reloading. `LoadableView` renders all of its states:
 *
 *     readonly about = new Loadable(this, () => locks.about(this.card));
 *     override componentDidMount() { this.about.load(); }
 */
export class Loadable<Data> {
  @observableRef accessor value: Data | undefined;
  @observable accessor state: 'loading' | 'failed' | 'ready' = 'loading';

  @observable accessor errorMessage: string | undefined;
  /** True if the screen itself shows a failure while there is no value. There is no toast then. */
  hasFailureView = false;

  private latestRequest: Operation<Data> | undefined;
  private isRefreshedOnReturn = false;

  constructor(
    private readonly store: BasePageStore,
    private readonly fetch: () => Operation<Data>,
    private readonly onFailure?: (failure: BaseException) => void,
  ) {
    whenReconnected(store, () => {
      // If `refreshOnReturn` was called, `whenVisibleOrOnlineAgain` already reloads.
      if (this.state === 'failed' && !this.isRefreshedOnReturn) {
        this.load();
      }
    });
  }

  /**
   * Also reloads when the user returns to the screen or the phone is online again, for data that other users
   * or devices may change.
   */
  refreshOnReturn(reload: () => unknown = this.load): void {
    this.isRefreshedOnReturn = true;
    whenVisibleOrOnlineAgain(this.store, reload);
  }

  @actionBound load(): Promise<void> {
    return this.startRequest(false);
  }

  /** Reloads for pull to refresh. Shows a failure even if an old value is displayed. */
  @actionBound refresh(): Promise<void> {
    return this.startRequest(true);
  }

  /** Also ignores the response to a pending request. */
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
      // While an old value is shown, automatic reloads fail silently.
      const shouldSkipToast = hasContent(this.value) ? !isUserInitiated : this.hasFailureView;
      await this.store.request(request, {
        onSuccess: this.setValue,
        onFailure: this.setFailure,
        isBackground: true,
        shouldSkipToast,
      });
    }
  }
}

export const hasContent = <Data>(value: Data): value is NonNullable<Data> =>
  value !== undefined && value !== null && !(Array.isArray(value) && value.length === 0);
