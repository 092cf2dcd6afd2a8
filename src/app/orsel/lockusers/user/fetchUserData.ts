import type { PendingUserSetting } from '@orsel/cloud/api/responses/generalLock';
import type { LockUserDetail, LockUserRow } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { cloudOf } from '@orsel/generallock/lockCloud';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import type { ListedUser } from '@orsel/lockfamilies/tolvin/users';

export interface LockUserData {
  /** Undefined when the lock has them no more. */
  readonly user: LockUserRow | undefined;
  /** What they open the door with. */
  readonly detail?: LockUserDetail | null;
  /** All users of the lock, and what it has still to do about them. */
  readonly users: readonly ListedUser[];
  readonly tasks: readonly PendingUserSetting[];
}

export async function fetchUserData(
  card: CardDeviceInfoModel,
  known: LockUserRow,
): Operation<LockUserData> {
  const locks = tolvinLocks();
  const firstDetail = locks.getUserDetail(card, known);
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
  const user = users.data.find(({ id }) => id === known.id);
  const answer = { user, users: users.data, tasks: tasks.data };
  if (!user) {
    return { data: answer };
  }
  // The cloud knows them by their name on the lock, which may be a new one.
  const isRenamed = user.userName !== known.userName;
  const detail = await (isRenamed ? locks.getUserDetail(card, user) : firstDetail);
  return detail.failure ? detail : { data: { ...answer, detail: detail.data.data } };
}
