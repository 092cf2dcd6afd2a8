/** Milliseconds for an attempt whose answer nobody needs any more. */
const LATE_ATTEMPT_TIMEOUT_MS = 2000;

/** By the request: its further attempts that were on their way when the first answer came. */
const lateAttempts = new Map<string, Promise<unknown>>();

/** They may still take effect, and of two orders the later one has to hold: it waits for them. */
export const waitForLateAttempts = (request: string) => lateAttempts.get(request);

/** Lets them arrive before they are broken off. */
export function keepLateAttempts(
  request: string,
  attempts: readonly Promise<unknown>[],
  abort: () => void,
): void {
  const time = new Promise((resolve) => setTimeout(resolve, LATE_ATTEMPT_TIMEOUT_MS));
  const end = Promise.race([Promise.allSettled(attempts), time]).then(() => {
    lateAttempts.delete(request);
    abort();
  });
  lateAttempts.set(request, end);
}
