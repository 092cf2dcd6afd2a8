import type { DeviceUser } from '@orsel/cloud/api/responses/d1';
import type { PendingUserSetting } from '@orsel/cloud/api/responses/generalLock';
import { hasPendingUserChange } from '@orsel/framework/lock/lockUserView';
import type { ListedUser } from '@orsel/lockfamilies/tolvin/users';

/** Who may open the door: a user of the lock itself, of a D1 lock's cloud, or one still to be taken. */
export type UserListRow = ListedUser | DeviceUser | PendingUserSetting;

export const isNewUser = (row: UserListRow): row is PendingUserSetting => 'optType' in row;
export const isDeviceUser = (row: UserListRow): row is DeviceUser => 'uid' in row;
export const isLockUserRow = (row: UserListRow): row is Exclude<UserListRow, DeviceUser> =>
  !isDeviceUser(row);

/** The lock has still to do something about them. */
export const hasPendingChange = (row: UserListRow): boolean =>
  isNewUser(row) || (!isDeviceUser(row) && hasPendingUserChange(row));

export function keyOfRow(row: UserListRow): string {
  if (isNewUser(row)) {
    return `new ${row.phoneNumber}`;
  }
  return String(isDeviceUser(row) ? row.uid : row.id);
}
