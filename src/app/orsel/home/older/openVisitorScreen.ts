/*
 * Turns a tapped notification into a navigation on the store's page. For a D1 lock, the list of
 * locks is enough to open the screen. For the other kind, the unlock task is requested first, and
 * its `openType` selects the video screen or the plain one. Both ways look the lock up in
 * `lockInfos`, so the list must be loaded before the call: without a match, nothing opens.
 */
import { notifications } from '@orsel/foundation/constants/notifications';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import type { NoticeData } from '@orsel/foundation/session/NoticeData';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import type { HomeLock } from '@orsel/lockfamilies/tolvin/olderLockList';
import { cardFromLock } from './cardFromLock';

const { HOME_NOTIFY_TYPE_REMOTE_UNLOCK: TOLVIN, HOME_NOTIFY_TYPE_REMOTE_UNLOCK_D1: D1 } =
  notifications;
const { VIDEO } = remoteOperations.REMOTE_UNLOCK_TYPE_TOLVIN;

interface LocksStore extends BasePageStore {
  readonly lockInfos: readonly HomeLock[] | undefined;
}

/**
 * Opens a visitor's screen after a tap on the notification. `data`: the lock's serial number in upper case.
 */
export function openVisitorScreen(
  store: LocksStore,
  { type, data: lockSn = '' }: NoticeData,
): void {
  // The type may arrive as text, such as '0'. Text that isn't a number becomes NaN, which equals
  // no kind, so nothing happens.
  const kind = Number.parseInt(String(type), 10);
  const cardOfSerial = (serial: string) => {
    // Only the listed serial number is converted, so a `serial` in lower case would find nothing.
    const found = store.lockInfos?.find((lock) => lock.lockSn.toUpperCase() === serial);
    return found && cardFromLock(found);
  };
  const openRemoteUnlock = (serial: string) => {
    const lockInfo = cardOfSerial(serial);
    if (lockInfo) {
      const { lockSn, name: lockName } = lockInfo;
      // `fromPage` 1: the visitor has already rung.
      store.pageView.navigate('remoteUnlock', { lockSn, lockName, lockInfo, fromPage: 1 });
    }
  };
  if (kind === D1) {
    openRemoteUnlock(lockSn);
  }
  if (kind !== TOLVIN) {
    return;
  }
  const controller = tolvinLocks();
  store.request(controller.getRemoteUnlockTask({ lockSn, deviceId: '' }), {
    onSuccess: (remoteTask) => {
      const lockInfo = remoteTask && cardOfSerial(remoteTask.caller);
      if (!lockInfo) {
        return;
      }
      if (remoteTask.openType === VIDEO) {
        store.pageView.navigate('catEyeVideoUnlock', { lockInfo, remoteTask });
      } else {
        openRemoteUnlock(remoteTask.caller);
      }
    },
  });
}
