import type { LockUserRow } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';

/** Somebody whom a lock greets. */
export interface LockAndUser {
  readonly lockInfo: CardDeviceInfoModel;
  readonly userInfo: LockUserRow;
}
