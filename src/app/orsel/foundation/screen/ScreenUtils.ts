import { device } from '@platform/device';
import { isAndroid, isiOS } from './PlatformUtils';
import { HEIGHT, WIDTH } from './scaling';

/** Screen heights of iPhones with a Dynamic Island. */
const islandHeights = [852, 874, 932, 956];
/**
 * Largest top inset of an iPhone without a Dynamic Island. Identifies newer models, whose height isn't in the
 * list above.
 */
const HIGHEST_NOTCH = 50;

/** The phone may be in landscape orientation, for example during a video. */
const portraitHeight = () => Math.max(HEIGHT(), WIDTH());

export const isSmallScreen = () => portraitHeight() < 667;

/** True for iPhones without a home button. */
export const isFullScreenIPhone = () =>
  isiOS() && portraitHeight() / Math.min(HEIGHT(), WIDTH()) > 1.8;

/** True for iPhones with a Dynamic Island. */
export const isIslandIPhone = () =>
  isiOS() && (islandHeights.includes(portraitHeight()) || device.insets.top > HIGHEST_NOTCH);

export const getStatusBarHeight = () => (isIslandIPhone() ? 51 : STATUS_BAR_HEIGHT());

/** The height that web pages expect, which ignores the Dynamic Island. */
export function STATUS_BAR_HEIGHT(): number {
  if (isiOS()) {
    return isFullScreenIPhone() ? 44 : 20;
  }
  return device.statusBarHeight;
}

/** Heights of the system bars on Android, which draws the app behind them. 0 on iOS. */
export const androidStatusBarHeight = () =>
  isAndroid() ? device.insets.top || device.statusBarHeight : 0;
export const androidBottomBarHeight = () => (isAndroid() ? device.insets.bottom : 0);

/** Heights that headers and overlays leave free at the edges of the window, on both platforms. */
export const topInset = () => (isiOS() ? getStatusBarHeight() : androidStatusBarHeight());
export const bottomInset = () => (isiOS() ? device.insets.bottom : androidBottomBarHeight());
