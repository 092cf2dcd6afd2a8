import { lateToasts, toasts } from '@orsel/framework/hud/toasts';

function hideToasts() {
  toasts.hide();
  lateToasts.hide();
}

/** Call at the top of a test file. Hides leftover toasts, whose timers would also keep Jest running. */
export function clearToastsBetweenTests(): void {
  beforeEach(hideToasts);
  afterAll(hideToasts);
}
