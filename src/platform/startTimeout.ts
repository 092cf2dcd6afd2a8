const LATE_TIMER_MS = 1000;
const GRACE_PERIOD_MS = 1000;

/**
 * Starts a timeout for a response. Returns a function that cancels it.
 * Timers stop while the app is in the background. On return they fire before the responses that have arrived
 * are handled, so a late timer waits for another second.
 */
export function startTimeout(ms: number, onTimeout: () => void): () => void {
  const due = Date.now() + ms;
  let timer = setTimeout(() => {
    if (Date.now() - due < LATE_TIMER_MS) {
      onTimeout();
    } else {
      timer = setTimeout(onTimeout, GRACE_PERIOD_MS);
    }
  }, ms);
  return () => clearTimeout(timer);
}
