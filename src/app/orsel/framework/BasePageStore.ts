import { appWide } from '@orsel/appwide/AppWideController';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { runInAction } from 'mobx';
import type { BaseComponent } from './BaseComponent';
import { tellFailure } from './failures/tellFailure';
import type { LoadingOptions } from './hud/LoadingOptions';
import { StoreCore } from './StoreCore';

interface RequestOptions {
  /** False for what the user hasn't pressed for: they hear nothing of a failure, and can't give it up. */
  isAsked?: boolean;
  /** The screen has a place of its own for the message, so that no toast repeats it. */
  isShown?: boolean;
}

/** For a request that nobody has pressed for. */
export const unasked: RequestOptions = { isAsked: false };

/**
 * Base of every screen's store. `StoreCore` is its life beside the screen: events, timers, network and
 * app state. `View` is for stores that ask more of their screen than every screen can do.
 */
export abstract class BasePageStore<
  View extends BaseComponent = BaseComponent,
> extends StoreCore<View> {
  /**
   * Waits for an operation of a controller. `take` gets the answer to this very question. A failure is
   * told as on every screen, and then handed to `onFailure`: what that says takes the place of the toast.
   * Nothing comes once the screen has gone, or the user has given up waiting.
   */
  async request<Data>(
    operation: Operation<Data>,
    take?: (data: Data) => void,
    onFailure?: (failure: BaseException) => void,
    { isAsked = true, isShown = !isAsked }: RequestOptions = {},
  ): Promise<void> {
    const endWay = isAsked ? this.ways.begin() : () => true;
    const outcome = await operation;
    if (!endWay() || this.hasEnded) {
      return;
    }
    runInAction(() => {
      if (outcome.failure) {
        tellFailure(this.pageView, outcome.failure, isShown);
        onFailure?.(outcome.failure);
      } else {
        take?.(outcome.data);
      }
    });
  }

  /** Shows the loading indicator for as long as the work takes, however many steps it has. */
  whileLoading<Answer>(work: Promise<Answer>, options?: LoadingOptions): Promise<Answer> {
    return this.pageView.whileLoading(work, options);
  }

  /** No screenshots and recordings, until the screen goes or the function that comes back is called. */
  forbidCapture(): () => void {
    return this.untilUnmount(appWide().forbidCapture());
  }
}
