import type { ReactNode } from 'react';
import { type Overlay, overlayStack } from './overlayStack';

interface OverlaySlotOptions {
  /** For what concerns the app as a whole and not the screen that happened to show it. */
  outlivesScreen?: boolean;
}

const stays = () => undefined;

/** One kind of pop-up of one screen: there is at most one of it, and showing it again redraws it. */
export class OverlaySlot {
  private overlay: Overlay | undefined;
  private screenIsGone = false;
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(private readonly options: OverlaySlotOptions = {}) {}

  get isOpen(): boolean {
    return this.overlay !== undefined;
  }

  /**
   * The back key calls `onBackKey`; without it the pop-up stays, and so does all below. With a
   * `duration` (milliseconds) it goes by itself, unless something else is shown in its place.
   */
  show(content: ReactNode, onBackKey: () => void = stays, duration?: number): void {
    clearTimeout(this.timer);
    if (duration !== undefined) {
      this.timer = setTimeout(() => this.hide(), duration);
    }
    if (this.overlay) {
      overlayStack.replace(this.overlay, content, onBackKey);
    } else if (!this.screenIsGone) {
      // An answer that comes too late would lay its pop-up over a screen that it isn't about.
      this.overlay = overlayStack.open(content, onBackKey);
    }
  }

  hide(): void {
    clearTimeout(this.timer);
    if (this.overlay) {
      overlayStack.close(this.overlay);
      this.overlay = undefined;
    }
  }

  endWithScreen(): void {
    this.screenIsGone = true;
    if (!this.options.outlivesScreen) {
      this.hide();
    }
  }
}
