import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';

/** What the screens know beforehand of the lock that the phone is to meet. */
export interface NearbyLock {
  /** The user adds it; otherwise it is theirs already, and is to be managed. */
  isSelectLock?: boolean;
  deviceProfile?: DeviceProfile;
  /** Of a lock that the user has: 16 hex digits. */
  lockSn?: string;
  selectLockDetail?: CardDeviceInfoModel;
  /** See `EngineerMode`. */
  engineerModeEnable?: boolean;
}
