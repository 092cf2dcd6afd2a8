import { BaseException } from '@orsel/foundation/errors/BaseException';
import { strings } from '@orsel/i18n/strings';

const HOUR_MS = 60 * 60 * 1000;

/** Data of a failed sign-in. After several failed attempts, the sign-in is blocked for hours. */
interface FailedSignIn {
  /** Remaining attempts. */
  failCount?: number;
  /** When the block ends: Unix time in milliseconds. */
  timestamp?: number;
}

/** Returns a message about the remaining attempts or the block. Undefined for other failures. */
export function failedSignInText({ code, data }: BaseException): string | undefined {
  const { failCount, timestamp } = (data ?? {}) as FailedSignIn;
  switch (code) {
    case BaseException.ERR_HTTP_SERVER_LOGIN_FAIL_ALERT:
      return failCount ? strings('loginPage.loginFailTip', { count: failCount }) : undefined;
    case BaseException.ERR_HTTP_SERVER_LOGIN_FAIL_LOCK:
      return timestamp
        ? strings('loginPage.loginLockedTip2', {
            hour: Math.ceil((timestamp - Date.now()) / HOUR_MS),
          })
        : strings('loginPage.loginLockedTip');
  }
  return undefined;
}
