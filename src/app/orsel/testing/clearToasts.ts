import { lateToasts, toasts } from '@orsel/framework/hud/toasts';

function end() {
  toasts.hide();
  lateToasts.hide();
}

/** For the top of a file: no test sees the toasts of the one before, and Jest doesn't wait for the last to go. */
export function clearToastsBetweenTests(): void {
  beforeEach(end);
  afterAll(end);
}
