import { BaseException } from '@orsel/foundation/errors/BaseException';
import { strings } from '@orsel/i18n/strings';

const HOUR = 60 * 60 * 1000;

/** What both the cloud and the app say with the two codes below. */
interface LockOut {
  /** Attempts left. */
  failCount?: number;
  /** The end of the lock, in milliseconds. */
  timestamp?: number;
}

/** Tells the user how many attempts they have left, or how long they have to wait. */
export function lockOutText({ code, data }: BaseException): string | undefined {
  const { failCount, timestamp } = (data ?? {}) as LockOut;
  switch (code) {
    case BaseException.ERR_HTTP_SERVER_LOGIN_FAIL_ALERT:
      return failCount ? strings('loginPage.loginFailTip', { count: failCount }) : undefined;
    case BaseException.ERR_HTTP_SERVER_LOGIN_FAIL_LOCK:
      return timestamp
        ? strings('loginPage.loginLockedTip2', { hour: Math.ceil((timestamp - Date.now()) / HOUR) })
        : strings('loginPage.loginLockedTip');
  }
  return undefined;
}
