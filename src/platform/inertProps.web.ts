import { useLayoutEffect } from 'react';
import type { ViewProps } from 'react-native';

/** Hides a covered view from screen readers and from the tab order. Restores the focus afterwards. */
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
