import type { StatusBarStyle } from './statusBar.types';

/** The simulated phone draws its status bar outside the app; the page around the app is told. */
export function setStatusBarStyle({ barStyle }: StatusBarStyle) {
  if (window.parent !== window) {
    window.parent.postMessage({ barStyle }, '*');
  }
}
