import { useLayoutEffect } from 'react';
import type { ViewProps } from 'react-native';

/** A browser's keyboard passes by it too, and comes back to where it was. */
export function useClosedOff(isClosed: boolean): ViewProps {
  useLayoutEffect(() => {
    const { activeElement } = document;
    if (isClosed && activeElement instanceof HTMLElement) {
      return () => activeElement.focus({ preventScroll: true });
    }
  }, [isClosed]);
  return { 'aria-hidden': isClosed, ...{ inert: isClosed } };
}
