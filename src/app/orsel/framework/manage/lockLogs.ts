import { Config } from '@orsel/foundation/session/Config';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import type { LockLogRecord, ShownLogRecord } from '@orsel/lockchannel/records/LockLogRecord';

const HOUR_MS = 3_600_000;

/** Returns the log of the managed lock in the lock's time zone, with user data from the cloud. */
export function toShownLogs(logs: readonly LockLogRecord[]): ShownLogRecord[] {
  const utcOffsetHours = managedLock().lockInfo?.timeZone.timeZone ?? 0;
  const users = Config.getInstance().getServerLockUser() ?? [];
  return logs.map((log) => {
    const user = users.find(({ id }) => id === log.userId);
    return {
      ...log,
      // Converts the time from UTC to the lock's time zone (see `LockLogRecord`).
      time: log.time + utcOffsetHours * HOUR_MS,
      ...(user && { portrait: user.portrait, currentUser: user.currentUser }),
    };
  });
}
