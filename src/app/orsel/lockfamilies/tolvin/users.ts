import { getKeyIdList } from '@orsel/appwide/phoneKeys';
import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import type { LockUserRow } from '@orsel/cloud/api/responses/locks';
import { isRecord } from '@orsel/devices/coerce';
import { idsOf, type LockIds } from '../lockIds';

/** The lock, as far as its user list needs it. */
export interface LockOfUsers {
  readonly lockSn: string;
  readonly devId?: string;
  readonly deviceId?: string;
}

/** A user, with the lock that they use. */
export type ListedUser = LockUserRow & { readonly lockSn: string };

/** In the order of their numbers on the lock, without what is no user. */
export async function getUserRows(
  { lockSn, devId, deviceId }: LockOfUsers,
  keyType: number,
): Promise<ListedUser[]> {
  const { data } = await OrselAPI.GET_USER_LIST({
    lockSn,
    keyIds: await getKeyIdList(keyType),
    ...(devId && deviceId ? { devId, deviceId } : {}),
  });
  return (data ?? [])
    .filter(isRecord)
    .map((row) => ({ ...row, lockSn }))
    .sort((a, b) => a.id - b.id);
}

/** The user's keys, in the whole answer. */
export const getUserDetail = (
  { devId, lockSn, deviceId }: LockIds,
  { userName }: Pick<LockUserRow, 'userName'>,
) => OrselAPI.GET_USER_DETAIL({ devId, lockId: lockSn, deviceId, name: userName });

/** `userName` is that on the lock, which stays. */
export const setLockUserDisplayName = (card: LockIds, lockUserName: string, displayName: string) =>
  OrselAPI.SET_LOCK_USER_DISPLAY_NAME({ ...idsOf(card), lockUserName, displayName });
