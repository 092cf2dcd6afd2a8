import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { removeBondLockInfoApiCache } from './bindReports';
import { removeLocalLock } from './hiddenLocks';

/** This phone is no key of the lock any more: the account lists the lock no longer. */
export async function forgetLock(lockSn: string): Promise<void> {
  await removeLocalLock(lockSn);
  await removeBondLockInfoApiCache(lockSn);
  AppEventBus.emit(EventType.EVENT_TYPE_ON_DELETE_DEVICE);
}
