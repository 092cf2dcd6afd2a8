import { OverlaySlot } from './OverlaySlot';

/** The pop-ups of one screen. */
export class ScreenOverlays {
  readonly picMaskView = new OverlaySlot();
  readonly privacyView = new OverlaySlot({ outlivesScreen: true });
  readonly loadingView = new OverlaySlot({ isWordless: true });
  readonly upgradeView = new OverlaySlot({ outlivesScreen: true });
  /** The general pop-up and all that are built on it, the date picker too. */
  readonly warnView = new OverlaySlot();
  readonly pwdView = new OverlaySlot();
  readonly reqAuthView = new OverlaySlot();
  readonly actionSheetView = new OverlaySlot();
  readonly AnnouncementView = new OverlaySlot();

  endWithScreen(): void {
    const slots: OverlaySlot[] = Object.values(this);
    for (const slot of slots) {
      slot.endWithScreen();
    }
  }
}
