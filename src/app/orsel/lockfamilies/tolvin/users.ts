import { getKeyIdAsList } from '@orsel/appwide/phoneKeys';
import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import type { LockUserRow } from '@orsel/cloud/api/responses/locks';
import { idsOf, type LockIds } from '../lockIds';

export interface UserListLock {
  readonly lockSn: string;
  readonly devId?: string;
  readonly deviceId?: string;
}

export type ListedUser = LockUserRow & { readonly lockSn: string };

/** `keyType`: where the phone stores its key for the lock, a `USE_LOCAL_KEY_TYPE`. */
export async function getUserRows(
  { lockSn, devId, deviceId }: UserListLock,
  keyType: number,
): Promise<ListedUser[]> {
  const { data } = await OrselAPI.GET_USER_LIST({
    lockSn,
    keyIds: await getKeyIdAsList(keyType),
    ...(devId && deviceId ? { devId, deviceId } : {}),
  });
  return (data ?? []).map((row) => ({ ...row, lockSn })).sort((a, b) => a.id - b.id);
}

export const getUserDetail = (
  { devId, lockSn, deviceId }: LockIds,
  { userName }: Pick<LockUserRow, 'userName'>,
) => OrselAPI.GET_USER_DETAIL({ devId, lockId: lockSn, deviceId, name: userName });

/** Changes the name in the app. The user's name on the lock, `lockUserName`, stays the same. */
export const setLockUserDisplayName = (card: LockIds, lockUserName: string, displayName: string) =>
  OrselAPI.SET_LOCK_USER_DISPLAY_NAME({ ...idsOf(card), lockUserName, displayName });
