import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { removeBondLockInfoApiCache } from './bindReports';
import { removeLocalLock } from './hiddenLocks';

/** Removes a lock from the list after the lock has deleted this phone's key. */
export async function forgetLock(lockSn: string): Promise<void> {
  await removeLocalLock(lockSn);
  await removeBondLockInfoApiCache(lockSn);
  AppEventBus.emit(EventType.EVENT_TYPE_ON_DELETE_DEVICE);
}
