import { getKeyIdAsList } from '@orsel/appwide/phoneKeys';
import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import type { LockUserRow } from '@orsel/cloud/api/responses/locks';
import { isRecord } from '@orsel/devices/coerce';
import { idsOf, type LockIds } from '../lockIds';

/** The lock whose users are listed: its serial number, and the two IDs that the cloud has for it. */
export interface UserListLock {
  readonly lockSn: string;
  readonly devId?: string;
  readonly deviceId?: string;
}

/** A user, with the serial number of their lock. */
export type ListedUser = LockUserRow & { readonly lockSn: string };

/**
 * Sorted by user ID, without invalid rows. `keyType`: the request contains the ID of the phone's key of this
 * type.
 */
export async function getUserRows(
  { lockSn, devId, deviceId }: UserListLock,
  keyType: number,
): Promise<ListedUser[]> {
  const { data } = await OrselAPI.GET_USER_LIST({
    lockSn,
    keyIds: await getKeyIdAsList(keyType),
    ...(devId && deviceId ? { devId, deviceId } : {}),
  });
  return (data ?? [])
    .filter(isRecord)
    .map((row) => ({ ...row, lockSn }))
    .sort((a, b) => a.id - b.id);
}

/** Resolves to the whole response, which contains the user's keys. */
export const getUserDetail = (
  { devId, lockSn, deviceId }: LockIds,
  { userName }: Pick<LockUserRow, 'userName'>,
) => OrselAPI.GET_USER_DETAIL({ devId, lockId: lockSn, deviceId, name: userName });

/** Changes the name in the app. The user's name on the lock, `lockUserName`, stays the same. */
export const setLockUserDisplayName = (card: LockIds, lockUserName: string, displayName: string) =>
  OrselAPI.SET_LOCK_USER_DISPLAY_NAME({ ...idsOf(card), lockUserName, displayName });
