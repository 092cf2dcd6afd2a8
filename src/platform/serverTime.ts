// Clouds and devices reject old timestamps. The phone's clock may be wrong, so the app uses the cloud's time.

/** Milliseconds by which the cloud's clock is ahead of the phone's. */
let clockOffsetMs = 0;

/** `time` is the timestamp of a cloud response, if it has one. Ignores values that aren't in ms. */
export function syncServerTime(time: unknown): void {
  if (typeof time === 'number' && time > 1e12) {
    clockOffsetMs = time - Date.now();
  }
}

/** Returns the cloud's current time in ms, or the phone's before the first response. */
export const serverTime = (): number => Date.now() + clockOffsetMs;
