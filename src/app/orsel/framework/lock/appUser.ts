import type { DeviceUser } from '@orsel/cloud/api/responses/d1';
import type { LockUserRow } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { Log_W } from '@orsel/foundation/log/Log';
import { mapOutcome } from '@orsel/foundation/results/mapOutcome';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { Config } from '@orsel/foundation/session/Config';
import { lockTimeOffsetMs } from '@orsel/foundation/storage/lockTimeZone';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { cloudOf } from '@orsel/generallock/lockCloud';
import type { ListedUser } from '@orsel/lockfamilies/tolvin/users';
import { runInAction } from 'mobx';
import { lastKnown } from './lastKnown';
import { unlockIsAllowed } from './unlockIsAllowed';

/** The role of a lock's administrator. */
export const ADMINISTRATOR = 1;

/**
 * Who the signed-in user is on a lock; undefined when they are none of its users. What the card says
 * already is the answer, and the cloud is asked all the same, for the next time.
 */
export function fetchAppUser(card: CardDeviceInfoModel): Operation<LockUserRow | undefined> {
  const { lockUserInfo: known } = card;
  const asked = mapOutcome(cloudOf(card).users(), (users) => saveAppUser(card, users));
  return known ? Promise.resolve({ data: known }) : asked;
}

/** Finds them among the lock's users, and has the card say who they are. Nobody else writes that. */
export function saveAppUser(
  card: CardDeviceInfoModel,
  users: readonly (ListedUser | DeviceUser)[],
): ListedUser | undefined {
  lastKnown(card).users = users;
  const account = Config.getInstance().getAccount();
  const user = users
    .filter((one) => 'currentUser' in one)
    .find(
      ({ phoneNumber, currentUser }) => (phoneNumber && phoneNumber === account) || currentUser,
    );
  runInAction(() => {
    card.lockUserInfo = user ?? card.lockUserInfo;
    card.appUserRole = user ? user.role || 0 : (card.appUserRole ?? 0);
  });
  return user;
}

/** True when the user may not open the lock now, and when nobody knows. */
export async function isOutsideUnlockPeriod(
  { deviceId, lockSn }: Pick<CardDeviceInfoModel, 'deviceId' | 'lockSn'>,
  userId: number,
): Promise<boolean> {
  try {
    const period = await generalLocks().getUnlockPeriod(deviceId, userId);
    return !unlockIsAllowed(period, await lockTimeOffsetMs(lockSn));
  } catch (error) {
    Log_W("A user's time on a lock is not known", error);
    return true;
  }
}

/** The same where it matters: for a lock that keeps such times, and whoever doesn't administer it. */
export async function isUnlockLimited(
  card: CardDeviceInfoModel,
  user: LockUserRow | undefined,
): Promise<boolean> {
  return (
    card.supportUnlockPeriod &&
    user !== undefined &&
    user.role !== ADMINISTRATOR &&
    isOutsideUnlockPeriod(card, user.id)
  );
}
