import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { locks } from '@orsel/foundation/constants/locks';
import type { BaseComponent } from '@orsel/framework/BaseComponent';

interface RecordsOfLock {
  readonly lockInfo: CardDeviceInfoModel;
  /** Its cloud keeps one list of all that happens, not only of how the door was opened. */
  readonly hasDeviceDynamic: boolean;
  readonly hasUnreadWarning: boolean;
}

/** To all records of a lock. Each family of locks has a screen of its own for them. */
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
