import { useEffect, useState } from 'react';

/** Long enough for the second tap of a double tap, and for the transition to a new screen. */
export const TAP_GUARD_MS = 350;

/**
 * False for `TAP_GUARD_MS` after the component has mounted and after each change of `resetKey`, so that a
 * double tap can't hit a button that has just appeared.
 */
export function useCanTap(resetKey?: unknown): boolean {
  /** Contains the `resetKey` for which taps are accepted. */
  const [ready, setReady] = useState<{ resetKey: unknown }>();
  useEffect(() => {
    const timer = setTimeout(() => setReady({ resetKey }), TAP_GUARD_MS);
    return () => {
      clearTimeout(timer);
      // Blocks taps again if the same `resetKey` returns later, or if a hidden screen is shown again.
      setReady(undefined);
    };
  }, [resetKey]);
  return ready !== undefined && ready.resetKey === resetKey;
}
