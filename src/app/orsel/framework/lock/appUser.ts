import type { LockUserRow } from '@orsel/cloud/api/answers/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { Log_W } from '@orsel/foundation/log/Log';
import { GeneralLocalManagerController } from '@orsel/generallock/GeneralLocalManagerController';
import { unlockIsAllowed } from './unlockIsAllowed';

/** The role of a lock's administrator. */
export const ADMINISTRATOR = 1;

/** True when the user may not open the lock now, and when nobody knows. */
export async function isOutsideHisTime(deviceId: string, userId: number): Promise<boolean> {
  try {
    const period = await GeneralLocalManagerController.getInstance().getUnlockPeriod(
      deviceId,
      userId,
    );
    return !unlockIsAllowed(period);
  } catch (failure) {
    Log_W("A user's time on a lock is not known", failure);
    return true;
  }
}

/** The same where it matters: for a lock that keeps such times, and whoever doesn't administer it. */
export async function isUnlockLimited(
  { supportUnlockPeriod, deviceId }: CardDeviceInfoModel,
  user: LockUserRow | null,
): Promise<boolean> {
  return (
    supportUnlockPeriod &&
    user !== null &&
    user.role !== ADMINISTRATOR &&
    isOutsideHisTime(deviceId, user.id)
  );
}
