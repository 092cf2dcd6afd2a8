import { useEffect, useState } from 'react';

/** Milliseconds in which a double tap brings its second one, and in which a new screen slides into place. */
export const SETTLING = 350;

/**
 * False for a moment after `shown` has come under the user's finger: the second tap of two is meant for what
 * was there before. Without `shown` it counts from the first drawing.
 */
export function useSettled(shown?: unknown): boolean {
  const [settled, setSettled] = useState<{ shown: unknown }>();
  useEffect(() => {
    const timer = setTimeout(() => setSettled({ shown }), SETTLING);
    return () => {
      clearTimeout(timer);
      // It may come back: as what is shown, or with all that was covered for a while.
      setSettled(undefined);
    };
  }, [shown]);
  return settled !== undefined && settled.shown === shown;
}
