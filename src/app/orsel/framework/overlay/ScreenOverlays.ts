import { anyNonDoorScreen } from '../lock/doorScreens';
import { type OverlayScreen, OverlaySlot } from './OverlaySlot';

/** Shared by all screens, so that an app upgrade is offered only once. */
const upgradeView = new OverlaySlot(anyNonDoorScreen);

/**
 * For overlays that show on whichever screen is open, unless it shows a door or a visitor. They close with
 * `screen`.
 */
const onAnyScreen = (screen: OverlayScreen): OverlayScreen => ({
  get isFocused() {
    return anyNonDoorScreen.isFocused;
  },
  untilUnmount: (stop) => screen.untilUnmount(stop),
});

/** The popups of a screen. */
export const screenOverlays = (screen: OverlayScreen) => ({
  /** A photo in full screen. */
  picMaskView: new OverlaySlot(screen),
  /** The privacy policy. Stays open until the user answers, even if its screen closes. */
  privacyView: new OverlaySlot(screen, { outlivesScreen: true }),
  loadingView: new OverlaySlot(screen),
  /**
   * The loading indicator for actions that started while another screen was open, e.g. by a tap on a
   * notification.
   */
  anyScreenLoadingView: new OverlaySlot(onAnyScreen(screen)),
  upgradeView,
  /** The general popup and everything based on it, including the date picker. */
  warnView: new OverlaySlot(screen),
  /**
   * For results that arrive after the user has opened another screen. Stays open when its own screen closes.
   */
  anyScreenView: new OverlaySlot(anyNonDoorScreen),
  /** The keypads for passwords. */
  pwdView: new OverlaySlot(screen),
  /** Explains why the phone asks for a permission. */
  reqAuthView: new OverlaySlot(screen),
  actionSheetView: new OverlaySlot(screen),
  AnnouncementView: new OverlaySlot(screen),
});

export type ScreenOverlays = ReturnType<typeof screenOverlays>;
