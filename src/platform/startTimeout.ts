// In milliseconds.
const LATE = 1000;
const MOMENT = 1000;

/**
 * For a wait for an answer: runs `end` after so many milliseconds, and gives back the function that calls it off.
 * A phone's timers stand still while the app is behind others. On return they go off before the answers are heard
 * that have come meanwhile: those get another moment.
 */
export function timeLimit(ms: number, end: () => void): () => void {
  const due = Date.now() + ms;
  let timer = setTimeout(() => {
    if (Date.now() - due < LATE) {
      end();
    } else {
      timer = setTimeout(end, MOMENT);
    }
  }, ms);
  return () => clearTimeout(timer);
}
