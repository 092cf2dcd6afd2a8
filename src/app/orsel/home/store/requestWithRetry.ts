import { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation } from '@orsel/foundation/results/Outcome';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { SecondTries } from './RetryWithBackoff';

/** For what the app asks or tells once by itself: what fails is tried again. */
export function untilAnswered<Answer>(
  store: BasePageStore,
  ask: () => Operation<Answer>,
  take?: (answer: Answer) => void,
): void {
  const tries = new SecondTries(store, begin);
  function begin() {
    store.request(ask(), {
      take,
      onFailure: ({ code }) => {
        // The user reads that their key is lost, and no further try finds it.
        if (code !== BaseException.INIT_ECC_KEY_PAIR_ERROR) {
          tries.plan();
        }
      },
      isAsked: false,
    });
  }
  begin();
}
