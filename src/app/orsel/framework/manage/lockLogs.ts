import { Config } from '@orsel/foundation/session/Config';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import type { LockLogRecord, ShownLogRecord } from '@orsel/lockchannel/records/LockLogRecord';

const HOUR = 3_600_000;

/** The log of the managed lock by the lock's own clock, with what the cloud knows of its users. */
export function shownLogs(logs: readonly LockLogRecord[]): ShownLogRecord[] {
  const hours = managedLock().lockInfo?.timeZone.timeZone ?? 0;
  const users = Config.getInstance().getServerLockUser() ?? [];
  return logs.map((log) => {
    const user = users.find(({ id }) => id === log.userId);
    return {
      ...log,
      time: log.time + hours * HOUR,
      ...(user && { portrait: user.portrait, currentUser: user.currentUser }),
    };
  });
}
