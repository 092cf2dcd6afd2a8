import { useEffect, useState } from 'react';

/** Milliseconds in which a double tap brings its second one. */
const DOUBLE_TAP = 300;

/**
 * False for a moment after something has opened over the screen: the second tap of two is meant for what
 * has opened it, and must neither close nor answer it.
 */
export function useSettled(): boolean {
  const [isSettled, setSettled] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setSettled(true), DOUBLE_TAP);
    return () => clearTimeout(timer);
  }, []);
  return isSettled;
}
