import { anyNonDoorScreen } from '../lock/doorScreens';
import { type OverlayScreen, OverlaySlot } from './OverlaySlot';

/** Shared by all screens, so that an app upgrade is offered only once. */
const upgradeView = new OverlaySlot(anyNonDoorScreen);

/** Lets overlays show on any screen except those with a door. They close with `screen`. */
const onAnyScreen = (screen: OverlayScreen): OverlayScreen => ({
  get isFocused() {
    return anyNonDoorScreen.isFocused;
  },
  untilUnmount: (stop) => screen.untilUnmount(stop),
});

export const screenOverlays = (screen: OverlayScreen) => ({
  /** A photo in full screen. */
  picMaskView: new OverlaySlot(screen),
  /** Stays open until the user answers, even if its screen closes. */
  privacyView: new OverlaySlot(screen, { outlivesScreen: true }),
  loadingView: new OverlaySlot(screen),
  /** For actions that started while another screen was open, e.g. by a tap on a notification. */
  anyScreenLoadingView: new OverlaySlot(onAnyScreen(screen)),
  upgradeView,
  /** The general popup, not only for warnings. */
  warnView: new OverlaySlot(screen),
  /** For results that arrive after the user has opened another screen. */
  anyScreenView: new OverlaySlot(anyNonDoorScreen),
  pwdView: new OverlaySlot(screen),
  /** Explains why the phone asks for a permission. */
  reqAuthView: new OverlaySlot(screen),
  actionSheetView: new OverlaySlot(screen),
  AnnouncementView: new OverlaySlot(screen),
});

export type ScreenOverlays = ReturnType<typeof screenOverlays>;
