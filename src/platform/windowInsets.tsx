import { type ReactNode, useEffect, useState } from 'react';
import { initialWindowMetrics, SafeAreaListener } from 'react-native-safe-area-context';
import type { Insets } from './device.types';

/** In ms. */
const MAX_WAIT_MS = 2000;

let insets: Insets | undefined = initialWindowMetrics?.insets;

/** How much of the window lies under the phone's bars. */
export const windowInsets = (): Insets => insets ?? { top: 0, bottom: 0, left: 0, right: 0 };

/**
 * Draws the app once that is known. Mostly it is so from the beginning, but not before Android has laid out
 * the window, nor while an iPhone starts the app unseen.
 */
export function WaitForInsets({ children }: { children: ReactNode }) {
  const [isKnown, setKnown] = useState(insets !== undefined);
  useEffect(() => {
    const timer = setTimeout(() => setKnown(true), MAX_WAIT_MS);
    return () => clearTimeout(timer);
  }, []);
  return isKnown ? (
    children
  ) : (
    <SafeAreaListener
      onChange={(window) => {
        insets = window.insets;
        setKnown(true);
      }}
    />
  );
}
