import { tellRepeatedPress } from '@components/repeatedPresses';

/**
 * Passes over every call while the last one is under way: for what can be begun in more than one place,
 * such as by a button and by the keyboard. A `Button` alone sees to that itself.
 */
export function oneAtATime<Args extends unknown[]>(
  work: (...args: Args) => Promise<void>,
): (...args: Args) => Promise<void> {
  let begun: number | undefined;
  return async (...args) => {
    if (begun !== undefined) {
      tellRepeatedPress(begun);
      return;
    }
    begun = Date.now();
    try {
      await work(...args);
    } finally {
      begun = undefined;
    }
  };
}
