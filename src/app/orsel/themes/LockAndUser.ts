import type { LockUserRow } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';

/** A lock, and the user whom it greets with a theme: a picture or an animation on its screen. */
export interface LockAndUser {
  readonly lockInfo: CardDeviceInfoModel;
  readonly userInfo: LockUserRow;
}
