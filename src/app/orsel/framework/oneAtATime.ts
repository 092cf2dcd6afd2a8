/**
 * Passes over every call while the last one is under way: for what can be begun in more than one place,
 * such as by a button and by the keyboard. A `Button` alone sees to that itself.
 */
export function oneAtATime<Args extends unknown[]>(
  work: (...args: Args) => Promise<void>,
): (...args: Args) => Promise<void> {
  let isRunning = false;
  return async (...args) => {
    if (isRunning) {
      return;
    }
    isRunning = true;
    try {
      await work(...args);
    } finally {
      isRunning = false;
    }
  };
}
