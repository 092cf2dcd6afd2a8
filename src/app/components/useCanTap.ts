import { useEffect, useState } from 'react';

/** Milliseconds in which a double tap brings its second one, and in which a new screen slides into place. */
export const TAP_GUARD_MS = 350;

/**
 * False for a moment after `shown` has come under the user's finger: the second tap of two is meant for what
 * was there before. Without `shown` it counts from the first drawing.
 */
export function useCanTap(resetKey?: unknown): boolean {
  const [settled, setSettled] = useState<{ resetKey: unknown }>();
  useEffect(() => {
    const timer = setTimeout(() => setSettled({ resetKey }), TAP_GUARD_MS);
    return () => {
      clearTimeout(timer);
      // It may come back: as what is shown, or with all that was covered for a while.
      setSettled(undefined);
    };
  }, [resetKey]);
  return settled !== undefined && settled.resetKey === resetKey;
}
