/** A timer that fires at least this late was delayed because the app was in the background. */
const LATE_TIMER_MS = 1000;
const GRACE_PERIOD_MS = 1000;

/**
 * Starts a timeout for a response. Returns a function that cancels it.
 * Timers stop while the app is in the background. When the user comes back, an overdue timer fires at once,
 * even if the response has arrived in the meantime but hasn't been handled yet. So the response gets another
 * second.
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
