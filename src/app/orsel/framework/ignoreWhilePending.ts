import { waitForPendingPress } from '@components/pendingPresses';

/**
 * Passes over every call while the user waits for the last one: for what can be begun in more than one place,
 * such as by a button and by the keyboard. A `Button` alone sees to that itself.
 */
export function ignoreWhilePending<Args extends unknown[]>(
  work: (...args: Args) => Promise<unknown>,
): (...args: Args) => Promise<void> {
  let isPending = false;
  return async (...args) => {
    if (isPending) {
      return;
    }
    isPending = true;
    try {
      await waitForPendingPress(work(...args));
    } finally {
      isPending = false;
    }
  };
}
