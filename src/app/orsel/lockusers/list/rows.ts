import type { DeviceUser } from '@orsel/cloud/api/responses/d1';
import type { PendingUserChange } from '@orsel/cloud/api/responses/generalLock';
import { hasPendingUserChange } from '@orsel/framework/lock/lockUserView';
import type { ListedUser } from '@orsel/lockfamilies/tolvin/users';

/**
 * A user stored on the lock, a user of a D1 lock's cloud, or an invited user that the lock hasn't added yet.
 */
export type UserListRow = ListedUser | DeviceUser | PendingUserChange;

export const isInvitedUser = (row: UserListRow): row is PendingUserChange => 'optType' in row;
export const isD1User = (row: UserListRow): row is DeviceUser => 'uid' in row;
export const isNotD1User = (row: UserListRow): row is Exclude<UserListRow, DeviceUser> =>
  !isD1User(row);

export const hasPendingChange = (row: UserListRow): boolean =>
  isInvitedUser(row) || (!isD1User(row) && hasPendingUserChange(row));

export function keyOfRow(row: UserListRow): string {
  if (isInvitedUser(row)) {
    return `new ${row.phoneNumber}`;
  }
  return String(isD1User(row) ? row.uid : row.id);
}
