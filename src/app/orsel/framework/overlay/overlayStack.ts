import { TAP_GUARD_MS } from '@components/useCanTap';
import { isMotionReduced } from '@platform/reducedMotion';
import { action, observableRef, runInAction } from 'mobx';
import type { ReactNode } from 'react';

/** The screen of an overlay. The overlay is visible only while this screen is focused. */
export interface OverlayOwner {
  readonly isFocused: boolean;
}

/** An element above all screens. */
export class Overlay {
  @observableRef accessor content: ReactNode;

  constructor(
    content: ReactNode,
    readonly key: number,
    /** Undefined for banners, which ignore the back key. */
    public onBackKey?: () => void,
    /** Undefined if the overlay shows on every screen. */
    private readonly owner?: OverlayOwner,
  ) {
    this.content = content;
  }

  get isShown(): boolean {
    return this.owner?.isFocused ?? true;
  }
}

/** All open overlays, the topmost last. */
class OverlayStack {
  @observableRef accessor overlays: readonly Overlay[] = [];
  /** Closed overlays whose exit animation is still running. */
  @observableRef accessor exiting: readonly Overlay[] = [];
  private lastKey = 0;

  get hasVisibleOverlay(): boolean {
    return this.overlays.some(({ isShown }) => isShown);
  }

  @action open(content: ReactNode, onBackKey?: () => void, owner?: OverlayOwner): Overlay {
    this.lastKey += 1;
    const overlay = new Overlay(content, this.lastKey, onBackKey, owner);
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
    // With "reduce motion", the content disappears at once. The empty overlay still catches double taps.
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

  /** The topmost visible overlay except banners. Everything below it is blocked. */
  get topModal(): Overlay | undefined {
    return this.overlays.findLast((overlay) => overlay.isShown && overlay.onBackKey);
  }

  handleBackKey(): boolean {
    const { topModal } = this;
    topModal?.onBackKey?.();
    return topModal !== undefined;
  }
}

export const overlayStack = new OverlayStack();
