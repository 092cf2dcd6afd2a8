import { BleMessageController } from '@orsel/lockchannel/BleMessageController';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';

/** This phone is no key of the managed lock any more: the account lists the lock no longer. */
export async function forgetLock(): Promise<void> {
  const locks = LocalManagerController.getInstance();
  const { lockSn } = BleMessageController.getInstance();
  await locks.removeLocalLock(lockSn);
  await locks.removeBondLockInfoApiCache(lockSn);
}
