import { endWithAccount } from '@orsel/foundation/session/signOutCallbacks';
import type { ReactNode } from 'react';
import { type Overlay, overlayStack } from '../overlay/overlayStack';

/**
 * Shows banners one after another, each until it has slid away. They outlive the screen that queued
 * them, but not the account that they are about.
 */
export class BannerQueue<Notice> {
  private readonly waiting: Notice[] = [];
  private overlay: Overlay | undefined;

  constructor(private readonly draw: (notice: Notice, onGone: () => void) => ReactNode) {}

  showMessage(notice: Notice): void {
    endWithAccount(this.forget);
    this.waiting.push(notice);
    if (this.waiting.length === 1) {
      this.showFirst(notice);
    }
  }

  private showFirst(notice: Notice) {
    const overlay = overlayStack.open(this.draw(notice, () => this.showNext(overlay)));
    this.overlay = overlay;
  }

  private showNext(gone: Overlay) {
    if (gone !== this.overlay) {
      return;
    }
    this.close();
    this.waiting.shift();
    const [next] = this.waiting;
    if (next !== undefined) {
      this.showFirst(next);
    }
  }

  private readonly forget = () => {
    this.waiting.length = 0;
    this.close();
  };

  private close() {
    if (this.overlay) {
      overlayStack.close(this.overlay);
      this.overlay = undefined;
    }
  }
}
