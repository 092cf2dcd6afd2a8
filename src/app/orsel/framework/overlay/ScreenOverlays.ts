import { anyNonDoorScreen } from '../lock/doorScreens';
import { type OverlayScreen, OverlaySlot } from './OverlaySlot';

/** Shared by all screens, so that an app upgrade is offered only once. */
const upgradeView = new OverlaySlot(anyNonDoorScreen);

/** Like `anyNonDoorScreen`, but the overlays close with `screen`. */
const anyNonDoorScreenUntilUnmount = (screen: OverlayScreen): OverlayScreen => ({
  get isFocused() {
    return anyNonDoorScreen.isFocused;
  },
  addCleanup: (stop) => screen.addCleanup(stop),
});

export const screenOverlays = (screen: OverlayScreen) => ({
  /** A photo in full screen. */
  picMaskView: new OverlaySlot(screen),
  privacyView: new OverlaySlot(screen, { outlivesScreen: true }),
  loadingView: new OverlaySlot(screen),
  /** For actions of this screen that start while another screen covers it, e.g. by a tap on a notification. */
  anyScreenLoadingView: new OverlaySlot(anyNonDoorScreenUntilUnmount(screen)),
  upgradeView,
  /** The general popup, not only for warnings. */
  warnView: new OverlaySlot(screen),
  /** Like `warnView`, for results that arrive after the user has opened another screen. */
  detachedWarnView: new OverlaySlot(anyNonDoorScreen),
  pwdView: new OverlaySlot(screen),
  /** Explains why the phone asks for a permission. */
  reqAuthView: new OverlaySlot(screen),
  actionSheetView: new OverlaySlot(screen),
  AnnouncementView: new OverlaySlot(screen),
});

export type ScreenOverlays = ReturnType<typeof screenOverlays>;
