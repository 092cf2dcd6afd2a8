import { type ReactNode, useEffect, useState } from 'react';
import { initialWindowMetrics, SafeAreaListener } from 'react-native-safe-area-context';
import type { Insets } from './device.types';

const MAX_WAIT_MS = 2000;

let insets: Insets | undefined = initialWindowMetrics?.insets;

/** Returns how much of the window each system bar covers. */
export const windowInsets = (): Insets => insets ?? { top: 0, bottom: 0, left: 0, right: 0 };

/**
 * Renders the app when the insets are known. Usually they are known immediately, but not before Android's
 * first layout or when iOS starts the app in the background.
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
