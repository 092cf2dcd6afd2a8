import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';

/** Parameters of the screens that connect to a nearby lock. */
export interface NearbyLockParams {
  /** True to add a new lock, false to manage a lock that the user already has. */
  isSelectLock?: boolean;
  deviceProfile?: DeviceProfile;
  /** 16 hex digits. Only set if the user has chosen a specific lock. */
  lockSn?: string;
  /** The card of a lock that the user already has. */
  selectLockDetail?: CardDeviceInfoModel;
  /** True if `EngineerMode` is on. */
  engineerModeEnable?: boolean;
}
