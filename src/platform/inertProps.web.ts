import { useLayoutEffect } from 'react';
import type { ViewProps } from 'react-native';

/** A browser's keyboard passes by it too, and comes back to where it was. */
export function useInertProps(isInert: boolean): ViewProps {
  useLayoutEffect(() => {
    const { activeElement } = document;
    if (isInert && activeElement instanceof HTMLElement) {
      return () => activeElement.focus({ preventScroll: true });
    }
  }, [isInert]);
  return { 'aria-hidden': isInert, ...{ inert: isInert } };
}
