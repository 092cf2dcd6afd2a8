const LATE_ATTEMPT_TIMEOUT_MS = 2000;

/**
 * Maps the name of a request to a promise that resolves when its late attempts have ended. An attempt is late
 * if it is still running after another one has succeeded.
 */
const lateAttempts = new Map<string, Promise<unknown>>();

/**
 * Late attempts may still take effect. The next request with the same name waits for them, so that the last
 * change wins.
 */
export const waitForLateAttempts = (request: string) => lateAttempts.get(request);

/** Gives the attempts 2 s to finish before aborting them. */
export function keepLateAttempts(
  request: string,
  attempts: readonly Promise<unknown>[],
  abort: () => void,
): void {
  const timeout = new Promise((resolve) => setTimeout(resolve, LATE_ATTEMPT_TIMEOUT_MS));
  const completion = Promise.race([Promise.allSettled(attempts), timeout]).then(() => {
    lateAttempts.delete(request);
    abort();
  });
  lateAttempts.set(request, completion);
}
