import { isMotionReduced } from '@platform/reducedMotion';
import { action, observableRef, runInAction } from 'mobx';
import type { ReactNode } from 'react';

/** Something drawn over the whole app until it is closed. */
export class Overlay {
  /** Changing it redraws the overlay in place. */
  @observableRef accessor content: ReactNode;

  constructor(
    content: ReactNode,
    readonly key: number,
    /** Called in place of whatever the back key would do; without it the key passes by. */
    public onBackKey?: () => void,
  ) {
    this.content = content;
  }
}

/** Milliseconds that the slowest needs. */
const WAY_OUT = 220;

/**
 * What lies above the navigation stack, the topmost last. Overlays belong to nobody: one stays, over
 * every change of screens, until whoever opened it closes it.
 */
class OverlayStack {
  @observableRef accessor overlays: readonly Overlay[] = [];
  /** Closed already, and seen for as long as they need to go. */
  @observableRef accessor leaving: readonly Overlay[] = [];
  private opened = 0;

  @action open(content: ReactNode, onBackKey?: () => void): Overlay {
    this.opened += 1;
    const overlay = new Overlay(content, this.opened, onBackKey);
    this.overlays = [...this.overlays, overlay];
    return overlay;
  }

  @action replace(overlay: Overlay, content: ReactNode, onBackKey?: () => void): void {
    overlay.content = content;
    overlay.onBackKey = onBackKey;
  }

  @action close(overlay: Overlay): void {
    this.overlays = this.overlays.filter((other) => other !== overlay);
    if (isMotionReduced()) {
      return;
    }
    this.leaving = [...this.leaving, overlay];
    setTimeout(
      () =>
        runInAction(() => {
          this.leaving = this.leaving.filter((other) => other !== overlay);
        }),
      WAY_OUT,
    );
  }

  /** Whether an overlay took the key: the topmost that cares for it. */
  takeBackKey(): boolean {
    const onBackKey = this.overlays.findLast((overlay) => overlay.onBackKey)?.onBackKey;
    onBackKey?.();
    return onBackKey !== undefined;
  }
}

export const overlayStack = new OverlayStack();
