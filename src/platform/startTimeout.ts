// In milliseconds.
const LATE_TIMER_MS = 1000;
const GRACE_PERIOD_MS = 1000;

/**
 * For a wait for an answer: runs `end` after so many milliseconds, and gives back the function that calls it off.
 * A phone's timers stand still while the app is behind others. On return they go off before the answers are heard
 * that have come meanwhile: those get another moment.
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
