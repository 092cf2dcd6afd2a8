import type { PendingUserChange } from '@orsel/cloud/api/responses/generalLock';
import type { LockUserDetail, LockUserRow } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { cloudOf } from '@orsel/generallock/lockCloud';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import type { ListedUser } from '@orsel/lockfamilies/tolvin/users';

export interface LockUserData {
  /** Undefined if the user was deleted from the lock. */
  readonly user: LockUserRow | undefined;
  readonly detail?: LockUserDetail | null;
  readonly users: readonly ListedUser[];
  readonly tasks: readonly PendingUserChange[];
}

export async function fetchUserData(
  card: CardDeviceInfoModel,
  cachedUser: LockUserRow,
): Operation<LockUserData> {
  // These requests work for General locks as well.
  const locks = tolvinLocks();
  const detailRequest = locks.getUserDetail(card, cachedUser);
  const [users, tasks] = await Promise.all([
    locks.getUserList(card, card.useKeyType),
    cloudOf(card).userTasks(),
  ]);
  if (users.failure) {
    return users;
  }
  if (tasks.failure) {
    return tasks;
  }
  const user = users.data.find(({ id }) => id === cachedUser.id);
  const userData = { user, users: users.data, tasks: tasks.data };
  if (!user) {
    return { data: userData };
  }
  // The cloud identifies users by their name on the lock, which may have changed.
  const isRenamed = user.userName !== cachedUser.userName;
  const detail = await (isRenamed ? locks.getUserDetail(card, user) : detailRequest);
  return detail.failure ? detail : { data: { ...userData, detail: detail.data.data } };
}
