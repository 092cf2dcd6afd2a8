import type { BasePageStore } from '@orsel/framework/BasePageStore';

const MAX_TAP_INTERVAL_MS = 1000;
const REQUIRED_TAPS = 3;

/**
 * For service technicians. After three quick taps on the guide's picture, the management password opens the
 * lock's management without adding this phone to the lock.
 */
export class EngineerMode {
  isOn = false;
  private taps = 0;
  private lastTap = 0;

  constructor(private readonly store: BasePageStore) {}

  readonly onTap = (): void => {
    const now = Date.now();
    this.taps = now - this.lastTap < MAX_TAP_INTERVAL_MS ? this.taps + 1 : 1;
    this.lastTap = now;
    if (this.taps === REQUIRED_TAPS) {
      this.isOn = true;
      this.store.pageView.showHUDMessage('已启用工程模式');
    }
  };
}
