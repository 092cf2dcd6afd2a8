import { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation } from '@orsel/foundation/results/Outcome';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { RetryWithBackoff } from './RetryWithBackoff';

/** For what the app asks or tells once by itself: what fails is tried again. */
export function requestWithRetry<Answer>(
  store: BasePageStore,
  fetch: () => Operation<Answer>,
  onSuccess?: (answer: Answer) => void,
): void {
  const retry = new RetryWithBackoff(store, begin);
  function begin() {
    store.request(fetch(), {
      onSuccess,
      onFailure: ({ code }) => {
        // The user reads that their key is lost, and no further try finds it.
        if (code !== BaseException.INIT_ECC_KEY_PAIR_ERROR) {
          retry.schedule();
        }
      },
      isUserInitiated: false,
    });
  }
  begin();
}
