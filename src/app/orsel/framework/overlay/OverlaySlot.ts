import type { ReactNode } from 'react';
import { toasts } from '../hud/toasts';
import { type Overlay, type OverlayOwner, overlayStack } from './overlayStack';

/** A screen's store. */
export interface OverlayScreen extends OverlayOwner {
  untilUnmount(end: () => void): unknown;
}

interface OverlaySlotOptions {
  /**
   * For what concerns the app as a whole and not the screen that happened to show it: it shows over every
   * screen, and stays when its own has gone.
   */
  outlivesScreen?: boolean;
}

const ignoreBackKey = () => undefined;

/**
 * One kind of pop-up of one screen: there is at most one of it, and showing it again redraws it. While
 * another screen lies above its own it isn't seen, and it ends with that.
 */
export class OverlaySlot {
  private overlay: Overlay | undefined;
  private isScreenUnmounted = false;
  private timer: ReturnType<typeof setTimeout> | undefined;
  /** Tells whoever waits for an answer that there is none. */
  private resolveUnanswered: () => void = ignoreBackKey;

  constructor(
    private readonly screen: OverlayScreen,
    private readonly options: OverlaySlotOptions = {},
  ) {
    screen.untilUnmount(() => this.handleUnmount());
  }

  get isOpen(): boolean {
    return this.overlay !== undefined;
  }

  /**
   * The back key calls `onBackKey`; without it the pop-up stays, and so does all below. With a
   * `duration` (milliseconds) it goes by itself, unless something else is shown in its place.
   */
  show(content: ReactNode, onBackKey: () => void = ignoreBackKey, duration?: number): void {
    clearTimeout(this.timer);
    this.resolveUnanswered();
    if (duration !== undefined) {
      this.timer = setTimeout(() => this.hide(), duration);
    }
    if (this.overlay) {
      overlayStack.replace(this.overlay, content, onBackKey);
    } else if (!this.isScreenUnmounted) {
      // An answer that comes too late would lay its pop-up over a screen that it isn't about.
      const { outlivesScreen } = this.options;
      this.overlay = overlayStack.open(
        content,
        onBackKey,
        outlivesScreen ? undefined : this.screen,
      );
      if (this.overlay.isShown) {
        toasts.hide();
      }
    }
  }

  /**
   * Shows a question. `draw` gets the function that answers it and takes it away; it ends without an
   * answer by the back key, with its screen, or when something else takes its place.
   */
  prompt<Answer>(
    render: (answer: (given?: Answer) => void) => ReactNode,
  ): Promise<Answer | undefined> {
    return new Promise((resolve) => {
      const answer = (given?: Answer) => {
        resolve(given);
        this.hide();
      };
      this.show(render(answer), () => this.hide());
      this.resolveUnanswered = () => resolve(undefined);
      if (!this.isOpen) {
        this.resolveUnanswered();
      }
    });
  }

  hide(): void {
    clearTimeout(this.timer);
    this.resolveUnanswered();
    if (this.overlay) {
      overlayStack.close(this.overlay);
      this.overlay = undefined;
    }
  }

  private handleUnmount() {
    this.isScreenUnmounted = true;
    if (!this.options.outlivesScreen) {
      this.hide();
    }
  }
}
