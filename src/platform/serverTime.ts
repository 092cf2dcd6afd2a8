// A phone's clock may be minutes off, or years. Whoever checks how old a message is would refuse it.

/** Milliseconds by which the cloud's clock is ahead of the phone's. */
let clockOffsetMs = 0;

/** `time`: what the cloud has just told as its own, if it has. Only milliseconds are that large. */
export function syncServerTime(time: unknown): void {
  if (typeof time === 'number' && time > 1e12) {
    clockOffsetMs = time - Date.now();
  }
}

/** The time of now, as far as the cloud has told it. */
export const serverTime = (): number => Date.now() + clockOffsetMs;
