import type { StatusBarStyle } from './statusBar.types';

/** The simulated phone draws its status bar outside the app. */
export function setStatusBarStyle(_style: StatusBarStyle) {}
