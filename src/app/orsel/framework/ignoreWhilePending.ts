import { waitFor } from '@components/pendingPresses';

/**
 * Passes over every call while the user waits for the last one: for what can be begun in more than one place,
 * such as by a button and by the keyboard. A `Button` alone sees to that itself.
 */
export function oneAtATime<Args extends unknown[]>(
  work: (...args: Args) => Promise<unknown>,
): (...args: Args) => Promise<void> {
  let isWaitedFor = false;
  return async (...args) => {
    if (isWaitedFor) {
      return;
    }
    isWaitedFor = true;
    try {
      await waitFor(work(...args));
    } finally {
      isWaitedFor = false;
    }
  };
}
