import { ApiException } from '@orsel/foundation/errors/ApiException';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';

const HOUR_MS = 60 * 60 * 1000;
const DAY_MS = 24 * HOUR_MS;
const MAX_ATTEMPTS = 5;
/** From this attempt on, the user sees how many attempts are left. */
const FIRST_WARNED_ATTEMPT = 3;

const { ERR_HTTP_SERVER_LOGIN_FAIL_ALERT, ERR_HTTP_SERVER_LOGIN_FAIL_LOCK } = BaseException;
const { DA_ERROR_CLOUD_CODE_INVALID, DA_ERROR_CLOUD_REQ_FAILED } = BaseException;

/**
 * True for the two errors after repeated failed attempts: the warning with the number of attempts left, and
 * the message that sign-in is blocked.
 */
export const isSignInLimitError = (failure: unknown) =>
  failure instanceof BaseException &&
  (failure.code === ERR_HTTP_SERVER_LOGIN_FAIL_ALERT ||
    failure.code === ERR_HTTP_SERVER_LOGIN_FAIL_LOCK);

const blockedError = (blockedAt: number) =>
  new ApiException(ERR_HTTP_SERVER_LOGIN_FAIL_LOCK, undefined, {
    timestamp: blockedAt + DAY_MS,
  });

/**
 * Throws if sign-in is blocked on this phone. Five errors of the key service, each within an hour of the
 * previous one, block sign-in for a day.
 */
export async function throwIfSignInBlocked(): Promise<void> {
  const now = Date.now();
  const blockedAt = await globalSettingDao.getLastQEVLoginLockedTime();
  if (blockedAt > 0) {
    // A time in the future means that the phone's clock was wrong.
    if (blockedAt <= now && now - blockedAt <= DAY_MS) {
      throw blockedError(blockedAt);
    }
    globalSettingDao.setLastQEVLoginLockedTime(0);
    globalSettingDao.setQEVLoginFailTime(0);
    globalSettingDao.setQEVLoginFailCount(0);
  } else if (Math.abs(now - (await globalSettingDao.getQEVLoginFailTime())) > HOUR_MS) {
    globalSettingDao.setQEVLoginFailCount(0);
  }
}

/** Counts the error if it comes from the key service. Returns the error to show to the user. */
export async function countFailedAttempt(failure: unknown): Promise<unknown> {
  const code = failure instanceof BaseException ? Number(failure.code) : undefined;
  if (code !== DA_ERROR_CLOUD_CODE_INVALID && code !== DA_ERROR_CLOUD_REQ_FAILED) {
    return failure;
  }
  const now = Date.now();
  const count = (await globalSettingDao.getQEVLoginFailCount()) + 1;
  if (count >= MAX_ATTEMPTS) {
    globalSettingDao.setLastQEVLoginLockedTime(now);
    return blockedError(now);
  }
  globalSettingDao.setQEVLoginFailCount(count);
  globalSettingDao.setQEVLoginFailTime(now);
  return count < FIRST_WARNED_ATTEMPT
    ? failure
    : new ApiException(ERR_HTTP_SERVER_LOGIN_FAIL_ALERT, undefined, {
        failCount: MAX_ATTEMPTS - count, // attempts left
      });
}
