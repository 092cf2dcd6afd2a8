import type { ReactNode } from 'react';
import { toasts } from '../hud/toasts';
import { type Overlay, overlayStack } from './overlayStack';

interface OverlaySlotOptions {
  /** For what concerns the app as a whole and not the screen that happened to show it. */
  outlivesScreen?: boolean;
  /** It says nothing, and may lie under a toast. */
  isWordless?: boolean;
}

const stays = () => undefined;

/** One kind of pop-up of one screen: there is at most one of it, and showing it again redraws it. */
export class OverlaySlot {
  private overlay: Overlay | undefined;
  private screenIsGone = false;
  private timer: ReturnType<typeof setTimeout> | undefined;
  /** Tells whoever waits for an answer that there is none. */
  private giveUp: () => void = stays;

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
    this.giveUp();
    if (duration !== undefined) {
      this.timer = setTimeout(() => this.hide(), duration);
    }
    if (this.overlay) {
      overlayStack.replace(this.overlay, content, onBackKey);
    } else if (!this.screenIsGone) {
      // An answer that comes too late would lay its pop-up over a screen that it isn't about.
      this.overlay = overlayStack.open(content, onBackKey);
      if (!this.options.isWordless) {
        toasts.end();
      }
    }
  }

  /**
   * Shows a question. `draw` gets the function that answers it and takes it away; it ends without an
   * answer by the back key, with its screen, or when something else takes its place.
   */
  ask<Answer>(draw: (answer: (given?: Answer) => void) => ReactNode): Promise<Answer | undefined> {
    return new Promise((resolve) => {
      const answer = (given?: Answer) => {
        resolve(given);
        this.hide();
      };
      this.show(draw(answer), () => this.hide());
      this.giveUp = () => resolve(undefined);
      if (!this.isOpen) {
        this.giveUp();
      }
    });
  }

  hide(): void {
    clearTimeout(this.timer);
    this.giveUp();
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
