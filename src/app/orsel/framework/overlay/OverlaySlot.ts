import type { ReactNode } from 'react';
import { toasts } from '../hud/toasts';
import { type Overlay, type OverlayOwner, overlayStack } from './overlayStack';

/** The screen of a popup, usually represented by its store. */
export interface OverlayScreen extends OverlayOwner {
  addCleanup(stop: () => void): unknown;
}

interface OverlaySlotOptions {
  /** Shows the popup on every screen, even after its own screen has closed. */
  outlivesScreen?: boolean;
}

const noop = () => undefined;

/**
 * A place for one popup of a screen. A new popup replaces the old one. The popup is hidden while the screen
 * is covered, and closes with the screen.
 */
export class OverlaySlot {
  private overlay: Overlay | undefined;
  private isScreenUnmounted = false;
  private timer: ReturnType<typeof setTimeout> | undefined;
  /** Resolves the pending prompt without an answer. */
  private resolveUnanswered: () => void = noop;

  constructor(
    private readonly screen: OverlayScreen,
    private readonly options: OverlaySlotOptions = {},
  ) {
    screen.addCleanup(() => this.handleUnmount());
  }

  get isOpen(): boolean {
    return this.overlay !== undefined;
  }

  /** By default, the back key is ignored. `duration`: milliseconds after which the popup closes. */
  show(content: ReactNode, onBackKey: () => void = noop, duration?: number): void {
    clearTimeout(this.timer);
    this.resolveUnanswered();
    if (duration !== undefined) {
      this.timer = setTimeout(() => this.hide(), duration);
    }
    if (this.overlay) {
      overlayStack.replace(this.overlay, content, onBackKey);
    } else if (!this.isScreenUnmounted) {
      // Only while the screen is mounted, because a late response must not open a popup.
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
   * Shows a popup that returns an answer. `render` receives a function that answers and closes the popup.
   * Resolves with undefined if the popup is closed or replaced without an answer.
   */
  prompt<Answer>(
    render: (answer: (value?: Answer) => void) => ReactNode,
  ): Promise<Answer | undefined> {
    return new Promise((resolve) => {
      const answer = (value?: Answer) => {
        resolve(value);
        this.hide();
      };
      this.show(render(answer), () => this.hide());
      this.resolveUnanswered = () => resolve(undefined);
      // `show` does nothing after the screen has unmounted.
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
