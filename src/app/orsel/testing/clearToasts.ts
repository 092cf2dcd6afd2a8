import { lateNews, toasts } from '@orsel/framework/hud/toasts';

function end() {
  toasts.end();
  lateNews.end();
}

/** For the top of a file: no test sees the toasts of the one before, and Jest doesn't wait for the last to go. */
export function endToasts(): void {
  beforeEach(end);
  afterAll(end);
}
