import { waitUntilDoneOrCancelled } from '@components/pendingPresses';

/**
 * Wraps a function so that calls are ignored until the previous one has finished, or until the user cancels
 * the loading indicator. Use it for actions with several triggers, such as a button and the keyboard's return
 * key. A `Button` already ignores repeated presses.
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
      await waitUntilDoneOrCancelled(work(...args));
    } finally {
      isPending = false;
    }
  };
}
