import type { FeaturesProfile } from '@orsel/devices/profiles/FeaturesProfile';
import { locks } from '@orsel/foundation/constants/locks';
import { managedLock } from '@orsel/lockchannel/BleMessageController';

// What the screens of management mode ask of the lock that is being managed.

/** Whether it is one of the F8 family. */
export function isNormalF8Lock(): boolean {
  const { lockSn = '' } = managedLock().lockInfo ?? {};
  return (
    lockSn.startsWith(locks.LOCK_TYPE_F8_WITH_SN) || lockSn.startsWith(locks.LOCK_TYPE_F8C_WITH_SN)
  );
}

/** Whether newer firmware is ready for it, which the user may install now. */
export function isNewVersionF8Lock(): boolean {
  const { lockInfo } = managedLock();
  if (!lockInfo || lockInfo.newVersion === '0.0.0') {
    return false;
  }
  const isNewer = buildOf(lockInfo.newVersion) > buildOf(lockInfo.currentVersion);
  return isNewer && (isNormalF8Lock() || lockInfo.updFlag !== 0);
}

const buildOf = (version: string) => Number.parseInt(version.split('.')[2] ?? '', 10);

export const getDeviceSupportWearKey = (featuresProfile: FeaturesProfile | null | undefined) =>
  featuresProfile?.some(({ Code }) => Code === 'SmartWearUnlock') ?? false;
