import { anyNonDoorScreen } from '../lock/doorScreens';
import { type OverlayScreen, OverlaySlot } from './OverlaySlot';

/** A newer app is offered once, however many screens hear of it. */
const upgradeView = new OverlaySlot(anyNonDoorScreen);

/** For what shows on whatever screen the user is, as long as its own is open. */
const onAnyScreen = (screen: OverlayScreen): OverlayScreen => ({
  get isFocused() {
    return anyNonDoorScreen.isFocused;
  },
  untilUnmount: (end) => screen.untilUnmount(end),
});

/** The pop-ups of one screen. */
export const screenOverlays = (screen: OverlayScreen) => ({
  picMaskView: new OverlaySlot(screen),
  privacyView: new OverlaySlot(screen, { outlivesScreen: true }),
  loadingView: new OverlaySlot(screen),
  /** The same for who has pressed a notification while another screen was open. */
  anyScreenLoadingView: new OverlaySlot(onAnyScreen(screen)),
  upgradeView,
  /** The general pop-up and all that are built on it, the date picker too. */
  warnView: new OverlaySlot(screen),
  /** The answer to a press that the user has left behind: they may be on any screen. */
  anyScreenView: new OverlaySlot(anyNonDoorScreen),
  pwdView: new OverlaySlot(screen),
  reqAuthView: new OverlaySlot(screen),
  actionSheetView: new OverlaySlot(screen),
  AnnouncementView: new OverlaySlot(screen),
});

export type ScreenOverlays = ReturnType<typeof screenOverlays>;
