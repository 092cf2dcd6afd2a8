import { TAP_GUARD_MS } from '@components/useCanTap';
import { isMotionReduced } from '@platform/reducedMotion';
import { action, observableRef, runInAction } from 'mobx';
import type { ReactNode } from 'react';

/** Whom something belongs to that lies over the app: it shows only while this screen is in front. */
export interface OverlayOwner {
  readonly isFocused: boolean;
}

/** Something drawn over the whole app until it is closed. */
export class Overlay {
  /** Changing it redraws the overlay in place. */
  @observableRef accessor content: ReactNode;

  constructor(
    content: ReactNode,
    readonly key: number,
    /** Called in place of whatever the back key would do; without it the key passes by. */
    public onBackKey?: () => void,
    /** Without one it shows whatever screen is in front. */
    private readonly owner?: OverlayOwner,
  ) {
    this.content = content;
  }

  get isShown(): boolean {
    return this.owner?.isFocused ?? true;
  }
}

/**
 * What lies above the navigation stack, the topmost last. Each stays until whoever opened it closes it;
 * while another screen covers its own it isn't seen, and is as it was when the user comes back.
 */
class OverlayStack {
  @observableRef accessor overlays: readonly Overlay[] = [];
  /** Closed already, and seen going. They still take the second of two taps. */
  @observableRef accessor exiting: readonly Overlay[] = [];
  private opened = 0;

  /** Whether something lies over the screen in front. */
  get hasVisibleOverlay(): boolean {
    return this.overlays.some(({ isShown }) => isShown);
  }

  @action open(content: ReactNode, onBackKey?: () => void, owner?: OverlayOwner): Overlay {
    this.opened += 1;
    const overlay = new Overlay(content, this.opened, onBackKey, owner);
    this.overlays = [...this.overlays, overlay];
    return overlay;
  }

  @action replace(overlay: Overlay, content: ReactNode, onBackKey?: () => void): void {
    overlay.content = content;
    overlay.onBackKey = onBackKey;
  }

  @action close(overlay: Overlay): void {
    this.overlays = this.overlays.filter((other) => other !== overlay);
    if (!overlay.isShown) {
      return;
    }
    if (isMotionReduced()) {
      overlay.content = null;
    }
    this.exiting = [...this.exiting, overlay];
    setTimeout(
      () =>
        runInAction(() => {
          this.exiting = this.exiting.filter((other) => other !== overlay);
        }),
      TAP_GUARD_MS,
    );
  }

  /** The topmost on show that isn't a mere banner: nothing below it can be reached. */
  get topModal(): Overlay | undefined {
    return this.overlays.findLast((overlay) => overlay.isShown && overlay.onBackKey);
  }

  /** Whether an overlay took the key. */
  handleBackKey(): boolean {
    const { topModal } = this;
    topModal?.onBackKey?.();
    return topModal !== undefined;
  }
}

export const overlayStack = new OverlayStack();
