import type { DeviceUser } from '@orsel/cloud/api/responses/d1';
import type { LockUserRow } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { Log_W } from '@orsel/foundation/log/Log';
import { mapOutcome } from '@orsel/foundation/results/mapOutcome';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { Config } from '@orsel/foundation/session/Config';
import { currentSignInId } from '@orsel/foundation/session/signOutCallbacks';
import { lockTimeOffsetMs } from '@orsel/foundation/storage/lockTimeZone';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { cloudOf } from '@orsel/generallock/lockCloud';
import type { ListedUser } from '@orsel/lockfamilies/tolvin/users';
import { runInAction } from 'mobx';
import { lastKnown } from './lastKnown';
import { unlockIsAllowed } from './unlockIsAllowed';

/** The `role` of a lock user who manages the lock. */
export const ADMINISTRATOR = 1;

/**
 * Returns the signed-in user's entry in the lock's list of users, or undefined if there is none. If the card
 * already contains the entry, returns it immediately and updates the card in the background.
 */
export function fetchAppUser(card: CardDeviceInfoModel): Operation<LockUserRow | undefined> {
  const { lockUserInfo: cachedUser } = card;
  const signInId = currentSignInId();
  const refreshed = mapOutcome(cloudOf(card).users(), (users) =>
    currentSignInId() === signInId ? saveAppUser(card, users) : undefined,
  );
  return cachedUser ? Promise.resolve({ data: cachedUser }) : refreshed;
}

/** Caches the lock's users, and stores the signed-in user and their role in the card. */
export function saveAppUser(
  card: CardDeviceInfoModel,
  users: readonly (ListedUser | DeviceUser)[],
): ListedUser | undefined {
  lastKnown(card).users = users;
  const account = Config.getInstance().getAccount();
  const user = users
    // Excludes the users of D1 locks, whose roles have other numbers.
    .filter((one) => 'currentUser' in one)
    .find(
      ({ phoneNumber, currentUser }) => (phoneNumber && phoneNumber === account) || currentUser,
    );
  runInAction(() => {
    card.lockUserInfo = user ?? card.lockUserInfo;
    // 0 instead of undefined, which would mean that the users haven't been loaded yet.
    card.appUserRole = user ? user.role || 0 : (card.appUserRole ?? 0);
  });
  return user;
}

/** True if the user can't open the lock at this time, or if that can't be determined. */
export async function isOutsideUnlockPeriod(
  { deviceId, lockSn }: Pick<CardDeviceInfoModel, 'deviceId' | 'lockSn'>,
  userId: number,
): Promise<boolean> {
  try {
    const period = await generalLocks().getUnlockPeriod(deviceId, userId);
    return !unlockIsAllowed(period, await lockTimeOffsetMs(lockSn));
  } catch (error) {
    Log_W("A user's unlock period could not be loaded", error);
    return true;
  }
}

/**
 * True if the user may not open the lock now (see `isOutsideUnlockPeriod`). False for administrators and for
 * locks without unlock periods.
 */
export async function isUnlockForbidden(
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
