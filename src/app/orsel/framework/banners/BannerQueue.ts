import type { ReactNode } from 'react';
import { type Overlay, overlayStack } from '../overlay/overlayStack';

/**
 * Shows banners one after another, each until it has slid away. They outlive the screen that queued
 * them.
 */
export class BannerQueue<Notice> {
  private readonly waiting: Notice[] = [];
  private overlay: Overlay | undefined;

  constructor(private readonly draw: (notice: Notice, onGone: () => void) => ReactNode) {}

  showMessage(notice: Notice): void {
    this.waiting.push(notice);
    if (this.waiting.length === 1) {
      this.showFirst(notice);
    }
  }

  private showFirst(notice: Notice) {
    this.overlay = overlayStack.open(this.draw(notice, () => this.showNext()));
  }

  private showNext() {
    if (this.overlay) {
      overlayStack.close(this.overlay);
    }
    this.waiting.shift();
    const [next] = this.waiting;
    if (next !== undefined) {
      this.showFirst(next);
    }
  }
}
