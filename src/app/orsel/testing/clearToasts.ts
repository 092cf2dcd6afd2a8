import { lateToasts, toasts } from '@orsel/framework/hud/toasts';

function hideToasts() {
  toasts.hide();
  lateToasts.hide();
}

/** Hides leftover toasts, whose timers would also keep Jest running. */
export function clearToastsBetweenTests(): void {
  beforeEach(hideToasts);
  afterAll(hideToasts);
}
