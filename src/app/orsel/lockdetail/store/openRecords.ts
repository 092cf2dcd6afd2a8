import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { locks } from '@orsel/foundation/constants/locks';
import type { BaseComponent } from '@orsel/framework/BaseComponent';

interface RecordsOfLock {
  readonly lockInfo: CardDeviceInfoModel;
  readonly hasDeviceDynamic: boolean;
  readonly hasUnreadWarning: boolean;
}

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
