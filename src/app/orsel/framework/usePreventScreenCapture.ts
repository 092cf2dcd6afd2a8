import { appWide } from '@orsel/appwide/AppWideController';
import { useEffect } from 'react';

/**
 * Blocks screenshots and recordings while the component is mounted. Stores use `preventScreenCapture`
 * instead.
 */
export function usePreventScreenCapture(): void {
  useEffect(() => appWide().forbidCapture(), []);
}
