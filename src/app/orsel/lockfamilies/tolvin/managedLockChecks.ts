import type { FeaturesProfile } from '@orsel/devices/profiles/FeaturesProfile';
import { locks } from '@orsel/foundation/constants/locks';
import { managedLock } from '@orsel/lockchannel/BleMessageController';

// Checks of the managed lock, for the screens of management mode.

/** True for the models F8 and F8C. */
export function isNormalF8Lock(): boolean {
  const { lockSn = '' } = managedLock().lockInfo ?? {};
  return (
    lockSn.startsWith(locks.LOCK_TYPE_F8_WITH_SN) || lockSn.startsWith(locks.LOCK_TYPE_F8C_WITH_SN)
  );
}

/** True if there is new firmware that the user can install now. Despite its name, for all models. */
export function isNewVersionF8Lock(): boolean {
  const { lockInfo } = managedLock();
  // "0.0.0": there is no new firmware.
  if (!lockInfo || lockInfo.newVersion === '0.0.0') {
    return false;
  }
  const isNewer = parseBuildNumber(lockInfo.newVersion) > parseBuildNumber(lockInfo.currentVersion);
  // Other models set `updFlag` when the firmware can be installed.
  return isNewer && (isNormalF8Lock() || lockInfo.updFlag !== 0);
}

const parseBuildNumber = (version: string) => Number.parseInt(version.split('.')[2] ?? '', 10);

/** True if the lock accepts wearables, such as watches, as keys. */
export const getDeviceSupportWearKey = (featuresProfile: FeaturesProfile | null | undefined) =>
  featuresProfile?.some(({ Code }) => Code === 'SmartWearUnlock') ?? false;
