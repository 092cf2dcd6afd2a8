import type { StatusBarStyle } from './statusBar.types';

/** The page around the simulated phone draws the status bar, so it receives the style. */
export function setStatusBarStyle({ barStyle }: StatusBarStyle) {
  if (window.parent !== window) {
    window.parent.postMessage({ barStyle }, '*');
  }
}
