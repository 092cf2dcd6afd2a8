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
  /** Gets the answer to this very question. */
  onSuccess?: (data: Data) => void;
  /** Runs when the failure has been told as on every screen: what it says takes the place of the toast. */
  onFailure?: (failure: BaseException) => void;
  /** False for what the user hasn't pressed for: they hear nothing of a failure, and can't give it up. */
  isUserInitiated?: boolean;
  /** The screen has a place of its own for the message, so that no toast repeats it. */
  shouldSkipToast?: boolean;
  /** What an order has done, in words, for whoever is elsewhere when it ends. */
  messageIfUserLeft?: MessageIfUserLeft<Data>;
}

type SubmitOptions<Data> = LoadingOptions &
  Pick<RequestOptions<Data>, 'onSuccess' | 'onFailure'> &
  Required<Pick<RequestOptions<Data>, 'messageIfUserLeft'>>;

/**
 * Base of every screen's store. `StoreCore` is its life beside the screen: events, timers, network and
 * app state. `View` is for stores that ask more of their screen than every screen can do.
 */
export abstract class BasePageStore<
  View extends BaseComponent = BaseComponent,
> extends StoreCore<View> {
  /**
   * Waits for an operation of a controller, and gives its answer also to who goes on with it: nothing after a
   * failure, which the user then knows, and nothing once the screen has gone or they have given up waiting.
   */
  async request<Data>(
    operation: Operation<Data>,
    {
      onSuccess,
      onFailure,
      isUserInitiated = true,
      shouldSkipToast = !isUserInitiated,
      messageIfUserLeft,
    }: RequestOptions<Data> = {},
  ): Promise<Data | undefined> {
    const finishTask = isUserInitiated ? this.pendingTasks.start() : () => true;
    const user = Config.getInstance().getUserId();
    const outcome = await operation;
    if (!finishTask() || this.isUnmounted) {
      // Also once they have signed out, but not to whoever signs in after them.
      if (messageIfUserLeft !== undefined && Config.getInstance().getUserId() === user) {
        showLateMessage(outcome, messageIfUserLeft);
      }
      return undefined;
    }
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
   * Gives an order, and shows the loading indicator until it has been carried out. It can't be called back:
   * whoever doesn't want to wait any more reads how it ended wherever they are by then.
   */
  async submitChange<Data>(
    operation: Operation<Data>,
    { onSuccess, onFailure, messageIfUserLeft, ...loading }: SubmitOptions<Data>,
  ): Promise<void> {
    const answer = this.request(operation, { onSuccess, onFailure, messageIfUserLeft });
    await this.showLoadingWhile(answer, { ...loading, isUncancellable: true });
  }

  /** Shows the loading indicator for as long as the work takes, however many steps it has. */
  showLoadingWhile<Answer>(work: Promise<Answer>, options?: LoadingOptions): Promise<Answer> {
    return this.pageView.showLoadingWhile(work, options);
  }

  /** No screenshots and recordings, until the screen goes or the function that comes back is called. */
  preventScreenCapture(): () => void {
    return this.untilUnmount(appWide().forbidCapture());
  }
}
