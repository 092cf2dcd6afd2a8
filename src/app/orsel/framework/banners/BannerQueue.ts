import { onNextSignOut } from '@orsel/foundation/session/signOutCallbacks';
import type { ReactNode } from 'react';
import { type Overlay, overlayStack } from '../overlay/overlayStack';

/**
 * Shows banners one at a time. They stay when the screen that queued them closes, but are dropped on
 * sign-out.
 */
export class BannerQueue<Content> {
  private readonly queue: Content[] = [];
  private overlay: Overlay | undefined;

  constructor(private readonly render: (content: Content, onHidden: () => void) => ReactNode) {}

  showMessage(content: Content): void {
    // Registered for each banner, because sign-out callbacks run only once.
    onNextSignOut(this.clear);
    this.queue.push(content);
    if (this.queue.length === 1) {
      this.showFirst(content);
    }
  }

  private showFirst(content: Content) {
    const overlay = overlayStack.open(this.render(content, () => this.showNext(overlay)));
    this.overlay = overlay;
  }

  private showNext(hidden: Overlay) {
    // `clear` has already removed this banner.
    if (hidden !== this.overlay) {
      return;
    }
    this.close();
    this.queue.shift();
    const [next] = this.queue;
    if (next !== undefined) {
      this.showFirst(next);
    }
  }

  private readonly clear = () => {
    this.queue.length = 0;
    this.close();
  };

  private close() {
    if (this.overlay) {
      overlayStack.close(this.overlay);
      this.overlay = undefined;
    }
  }
}
