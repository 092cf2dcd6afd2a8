import { useLayoutEffect } from 'react';
import type { ViewProps } from 'react-native';

/** Also takes the covered view out of the tab order, and restores the focus afterwards. */
export function useInertProps(isInert: boolean): ViewProps {
  useLayoutEffect(() => {
    const { activeElement } = document;
    if (isInert && activeElement instanceof HTMLElement) {
      return () => activeElement.focus({ preventScroll: true });
    }
  }, [isInert]);
  // The spread avoids a type error: `ViewProps` has no `inert`.
  return { 'aria-hidden': isInert, ...{ inert: isInert } };
}
