import { appWide } from '@orsel/appwide/AppWideController';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { Config } from '@orsel/foundation/session/Config';
import { runInAction } from 'mobx';
import type { BaseComponent } from './BaseComponent';
import { type MessageIfUserLeft, showFailure, showLateMessage } from './failures/showFailure';
import type { LoadingOptions } from './hud/LoadingOptions';
import { lateToasts } from './hud/toasts';
import { StoreCore } from './StoreCore';

interface RequestOptions<Data> {
  onSuccess?: (data: Data) => void;
  /** Called after the default handling of the failure. A toast shown here replaces the default one. */
  onFailure?: (failure: BaseException) => void;
  /** For requests without a loading indicator. By default, their failures show no toast. */
  isBackground?: boolean;
  shouldSkipToast?: boolean;
  /** Shown if the user has left the screen or cancelled the wait before the request finishes. */
  messageIfUserLeft?: MessageIfUserLeft<Data>;
}

type SubmitOptions<Data> = LoadingOptions &
  Pick<RequestOptions<Data>, 'onSuccess' | 'onFailure'> &
  Required<Pick<RequestOptions<Data>, 'messageIfUserLeft'>>;

/**
 * Base class of all stores. `StoreCore` contains events, timers, connectivity and app state.
 * `View` is for stores that call methods of their own screen class.
 */
export abstract class BasePageStore<
  View extends BaseComponent = BaseComponent,
> extends StoreCore<View> {
  /**
   * Waits for an operation of a controller and shows its failure.
   * Resolves with the data, or with undefined after a failure, an unmount or a cancel.
   */
  async request<Data>(
    operation: Operation<Data>,
    {
      onSuccess,
      onFailure,
      isBackground = false,
      shouldSkipToast = isBackground,
      messageIfUserLeft,
    }: RequestOptions<Data> = {},
  ): Promise<Data | undefined> {
    const finishUnlessCancelled = isBackground ? () => true : this.pendingTasks.start();
    const userId = Config.getInstance().getUserId();
    const outcome = await operation;
    if (!finishUnlessCancelled() || this.isUnmounted) {
      // The next user of the phone must not see the message.
      if (messageIfUserLeft !== undefined && Config.getInstance().getUserId() === userId) {
        showLateMessage(outcome, messageIfUserLeft);
      }
      return undefined;
    }
    // If the user stops waiting for a change and repeats it, both requests share one outcome (see `queued`).
    // Removes the toast that the first request has shown, because the screen now shows the outcome itself.
    lateToasts.remove(outcome);
    runInAction(() => {
      if (outcome.failure) {
        showFailure(this.pageView, outcome.failure, shouldSkipToast);
        onFailure?.(outcome.failure);
      } else {
        onSuccess?.(outcome.data);
      }
    });
    return outcome.data;
  }

  /**
   * Sends a change and shows the loading indicator until the change finishes. The change itself can't be
   * cancelled. If the user stops waiting, the result shows on whichever screen is open.
   */
  async submitChange<Data>(
    operation: Operation<Data>,
    { onSuccess, onFailure, messageIfUserLeft, ...loading }: SubmitOptions<Data>,
  ): Promise<void> {
    const request = this.request(operation, { onSuccess, onFailure, messageIfUserLeft });
    await this.showLoadingWhile(request, { ...loading, isUncancellable: true });
  }

  showLoadingWhile<Result>(work: Promise<Result>, options?: LoadingOptions): Promise<Result> {
    return this.pageView.showLoadingWhile(work, options);
  }

  /** Blocks screenshots and recordings until the screen closes or the returned function is called. */
  preventScreenCapture(): () => void {
    return this.addCleanup(appWide().forbidCapture());
  }
}
