import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { locks } from '@orsel/foundation/constants/locks';
import type { BaseComponent } from '@orsel/framework/BaseComponent';

interface RecordsOfLock {
  readonly lockInfo: CardDeviceInfoModel;
  /** True if the cloud keeps all events of the lock, not only who has opened the door. */
  readonly hasDeviceDynamic: boolean;
  readonly hasUnreadWarning: boolean;
}

/** Opens all records of a lock. Each lock family has its own screen for them. */
export function openRecords(screen: BaseComponent, records: RecordsOfLock): void {
  const { lockInfo, hasDeviceDynamic, hasUnreadWarning } = records;
  const { lockSn, architectureType } = lockInfo;
  if (hasDeviceDynamic) {
    screen.navigate('generalLockDeviceDynamicPage', { lockInfo, hasUnreadWarning });
  } else if (architectureType === locks.LOCK_ARCHITECTURE_TYPE.D1) {
    screen.navigate('d1UnlockRecord', { lockInfo, hasUnread: hasUnreadWarning });
  } else {
    screen.navigate('unlockRecordPage', { lockSn, lockInfo });
  }
}
