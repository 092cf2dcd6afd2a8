import { afterVisitors } from '../lock/doors';
import { type OverlayScreen, OverlaySlot } from './OverlaySlot';

/** A newer app is offered once, however many screens hear of it. */
const upgradeView = new OverlaySlot(afterVisitors);

/** The pop-ups of one screen. */
export const screenOverlays = (screen: OverlayScreen) => ({
  picMaskView: new OverlaySlot(screen),
  privacyView: new OverlaySlot(screen, { outlivesScreen: true }),
  loadingView: new OverlaySlot(screen),
  upgradeView,
  /** The general pop-up and all that are built on it, the date picker too. */
  warnView: new OverlaySlot(screen),
  /** The answer to a press that the user has left behind: they may be on any screen. */
  answerView: new OverlaySlot(screen, { outlivesScreen: true }),
  pwdView: new OverlaySlot(screen),
  reqAuthView: new OverlaySlot(screen),
  actionSheetView: new OverlaySlot(screen),
  AnnouncementView: new OverlaySlot(screen),
});

export type ScreenOverlays = ReturnType<typeof screenOverlays>;
