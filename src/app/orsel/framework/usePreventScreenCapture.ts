import { appWide } from '@orsel/appwide/AppWideController';
import { useEffect } from 'react';

/**
 * No screenshots and recordings while this is shown: for whatever takes a secret, on any screen. Stores
 * whose screen shows one itself have `forbidCapture`.
 */
export function usePreventScreenCapture(): void {
  useEffect(() => appWide().forbidCapture(), []);
}
