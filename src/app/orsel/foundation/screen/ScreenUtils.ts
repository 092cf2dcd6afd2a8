import { device } from '@platform/device';
import { isAndroid, isiOS } from './PlatformUtils';
import { HEIGHT, WIDTH } from './scaling';

/** Of iPhones whose status bar surrounds a camera island. */
const islandHeights = [852, 874, 932, 956];
/** No other iPhone keeps more clear above. */
const HIGHEST_NOTCH = 50;

/** The height of the phone held upright; a film or a call may be watched sideways. */
const portraitHeight = () => Math.max(HEIGHT(), WIDTH());

export const isSmallScreen = () => portraitHeight() < 667;

export const isFullScreenIPhone = () =>
  isiOS() && portraitHeight() / Math.min(HEIGHT(), WIDTH()) > 1.8;

export const isIslandIPhone = () =>
  isiOS() && (islandHeights.includes(portraitHeight()) || device.insets.top > HIGHEST_NOTCH);

export const getStatusBarHeight = () => (isIslandIPhone() ? 51 : STATUS_BAR_HEIGHT());

/** As web pages are told it; they know of no islands. */
export function STATUS_BAR_HEIGHT(): number {
  if (isiOS()) {
    return isFullScreenIPhone() ? 44 : 20;
  }
  return device.statusBarHeight;
}

/**
 * What a screen keeps clear at its top and bottom; 0 on iOS. From API level 35 on Android lets apps
 * draw behind its bars, and our build asks for the same on the older ones.
 */
export const androidStatusBarHeight = () =>
  isAndroid() ? device.insets.top || device.statusBarHeight : 0;
export const androidBottomBarHeight = () => (isAndroid() ? device.insets.bottom : 0);

/** What an overlay keeps clear, on either kind of phone. */
export const topInset = () => (isiOS() ? getStatusBarHeight() : androidStatusBarHeight());
export const bottomInset = () => (isiOS() ? device.insets.bottom : androidBottomBarHeight());
