import { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation } from '@orsel/foundation/results/Outcome';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { RetryWithBackoff } from './RetryWithBackoff';

/** Sends a request that the user hasn't triggered. Retries it silently until it succeeds. */
export function requestWithRetry<Result>(
  store: BasePageStore,
  fetch: () => Operation<Result>,
  onSuccess?: (result: Result) => void,
): void {
  const retry = new RetryWithBackoff(store, send);
  function send() {
    store.request(fetch(), {
      onSuccess,
      onFailure: ({ code }) => {
        // If the phone's key is lost, a retry would fail too. `request` has already informed the user.
        if (code !== BaseException.INIT_ECC_KEY_PAIR_ERROR) {
          retry.schedule();
        }
      },
      isBackground: true,
    });
  }
  send();
}
