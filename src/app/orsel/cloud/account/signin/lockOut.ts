import { ApiException } from '@orsel/foundation/errors/ApiException';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';

const HOUR = 60 * 60 * 1000;
const DAY = 24 * HOUR;
const MAX_ATTEMPTS = 5;
/** From here on the user is told how many attempts are left. */
const FIRST_WARNED_ATTEMPT = 3;

const { ERR_HTTP_SERVER_LOGIN_FAIL_ALERT, ERR_HTTP_SERVER_LOGIN_FAIL_LOCK } = BaseException;
const { DA_ERROR_CLOUD_CODE_INVALID, DA_ERROR_CLOUD_REQ_FAILED } = BaseException;

/** Whether the user has tried too often, as the app or the cloud counts. */
export const isLockOut = (failure: unknown) =>
  failure instanceof BaseException &&
  (failure.code === ERR_HTTP_SERVER_LOGIN_FAIL_ALERT ||
    failure.code === ERR_HTTP_SERVER_LOGIN_FAIL_LOCK);

const lockOutError = (since: number) =>
  new ApiException(ERR_HTTP_SERVER_LOGIN_FAIL_LOCK, undefined, {
    timestamp: since + DAY,
  });

/** Five refusals of the key service, none more than an hour after the last, lock this app for a day. */
export async function throwIfLockedOut(): Promise<void> {
  const now = Date.now();
  const lockedAt = await globalSettingDao.getLastQEVLoginLockedTime();
  if (lockedAt > 0) {
    // Later than now: the clock was wrong then.
    if (lockedAt <= now && now - lockedAt <= DAY) {
      throw lockOutError(lockedAt);
    }
    globalSettingDao.setLastQEVLoginLockedTime(0);
    globalSettingDao.setQEVLoginFailTime(0);
    globalSettingDao.setQEVLoginFailCount(0);
  } else if (Math.abs(now - (await globalSettingDao.getQEVLoginFailTime())) > HOUR) {
    globalSettingDao.setQEVLoginFailCount(0);
  }
}

/** Counts a failed sign-in, if it is one of those, and gives what the user is told of it. */
export async function countFailedAttempt(failure: unknown): Promise<unknown> {
  const code = failure instanceof BaseException ? Number(failure.code) : undefined;
  if (code !== DA_ERROR_CLOUD_CODE_INVALID && code !== DA_ERROR_CLOUD_REQ_FAILED) {
    return failure;
  }
  const now = Date.now();
  const count = (await globalSettingDao.getQEVLoginFailCount()) + 1;
  if (count >= MAX_ATTEMPTS) {
    globalSettingDao.setLastQEVLoginLockedTime(now);
    return lockOutError(now);
  }
  globalSettingDao.setQEVLoginFailCount(count);
  globalSettingDao.setQEVLoginFailTime(now);
  return count < FIRST_WARNED_ATTEMPT
    ? failure
    : new ApiException(ERR_HTTP_SERVER_LOGIN_FAIL_ALERT, undefined, {
        failCount: MAX_ATTEMPTS - count,
      });
}
