import type { LockUserRow } from '@orsel/cloud/api/answers/locks';
import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import { EventType } from '@orsel/foundation/constants/EventType';
import { locks } from '@orsel/foundation/constants/locks';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { listedKeyId } from '../appwide/phoneKeys';
import { idsOf, type LockIds } from '../lockIds';

/** The lock, as far as its user list needs it. */
export interface LockOfUsers {
  readonly lockSn: string;
  readonly devId?: string;
  readonly deviceId?: string;
}

/** A user, with the lock that they use. */
export type ListedUser = LockUserRow & { readonly lockSn: string };

/** In the order of their numbers on the lock. */
export async function getUserRows(
  { lockSn, devId, deviceId }: LockOfUsers,
  keyType: number,
): Promise<ListedUser[]> {
  const { data } = await OrselAPI.GET_USER_LIST({
    lockSn,
    keyIds: await listedKeyId(keyType),
    ...(devId && deviceId ? { devId, deviceId } : {}),
  });
  return (data ?? []).map((row) => ({ ...row, lockSn })).sort((a, b) => a.id - b.id);
}

export async function getUserList(lock: LockOfUsers, keyType: number): Promise<ListedUser[]> {
  const rows = await getUserRows(lock, keyType);
  AppEventBus.emit(EventType.EVENT_TYPE_ON_RECEIVE_USER_LIST, rows);
  return rows;
}

interface CardOfUsers extends LockOfUsers {
  readonly architectureType?: string;
  /** Known once the users have been asked for; 0 is an answer too. */
  readonly appUserRole?: number;
}

type HearUsers = (
  ...outcome: [isThere: true, users: readonly ListedUser[] | null] | [isThere: false, why: unknown]
) => void;

/** Gives null where nothing has to be asked: D1 locks have no such list. */
export async function getUserListWithCallback(
  lock: CardOfUsers,
  keyType: number,
  callback: HearUsers,
): Promise<void> {
  const isD1 = lock.architectureType === locks.LOCK_ARCHITECTURE_TYPE.D1;
  let rows: readonly ListedUser[] | null;
  try {
    rows = isD1 || lock.appUserRole !== undefined ? null : await getUserRows(lock, keyType);
  } catch (failure) {
    callback(false, failure);
    return;
  }
  callback(true, rows);
}

/** The user's keys, in the whole answer. */
export const getUserDetail = (
  { devId, lockSn, deviceId }: LockIds,
  { userName }: Pick<LockUserRow, 'userName'>,
) => OrselAPI.GET_USER_DETAIL({ devId, lockId: lockSn, deviceId, name: userName });

/** `userName` is that on the lock, which stays. */
export const setLockUserDisplayName = (card: LockIds, lockUserName: string, displayName: string) =>
  OrselAPI.SET_LOCK_USER_DISPLAY_NAME({ ...idsOf(card), lockUserName, displayName });
