import type { PendingUserChange } from '@orsel/cloud/api/responses/generalLock';
import type { LockUserRow } from '@orsel/cloud/api/responses/locks';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { type StringKey, strings } from '@orsel/i18n/strings';

// Pending tasks of a General lock that concern one of its users.

const {
  AddPhoneNumberToOriginalUser: ADD_PHONE,
  DeletePhoneNumberFromOriginalUser: DELETE_PHONE,
  AddPasswordToOriginalUser: ADD_PASSWORD,
  ChangePasswordFromOriginalUser: CHANGE_PASSWORD,
  DeletePasswordFromOriginalUser: DELETE_PASSWORD,
} = remoteOperations.GENERAL_LOCK_USER_REMOTE_SETTING_TYPE;

type User = Pick<LockUserRow, 'id' | 'userId'>;

const passwordOperations: readonly number[] = [ADD_PASSWORD, CHANGE_PASSWORD, DELETE_PASSWORD];

/** `userId` is 0 for users without an account. */
const isOfAccount = ({ toUid }: PendingUserChange, { userId }: User) =>
  !!userId && Number(toUid) === Number(userId);

export const findPhoneTask = (tasks: readonly PendingUserChange[], user: User) =>
  tasks.findLast(
    (task) =>
      // Compares the ID on the lock, because the new phone number may not belong to an account yet.
      (task.optType === ADD_PHONE && Number(task.toLocalUid) === user.id) ||
      (task.optType === DELETE_PHONE && isOfAccount(task, user)),
  );

export const findPasswordTask = (tasks: readonly PendingUserChange[], user: User) =>
  tasks.findLast((task) => passwordOperations.includes(task.optType) && isOfAccount(task, user));

const waitingTexts: Readonly<Record<number, StringKey | undefined>> = {
  [ADD_PHONE]: 'lockUserDetailPage.addUserWaitingTitle',
  [DELETE_PHONE]: 'lockUserDetailPage.deleteUserWaitingTitle',
  [ADD_PASSWORD]: 'lockUserDetailPage.addUserWaitingTitle',
  [CHANGE_PASSWORD]: 'lockUserDetailPage.modifyUserWaitingTitle',
  [DELETE_PASSWORD]: 'lockUserDetailPage.deleteUserWaitingTitle',
};

export function pendingTaskText({ optType }: PendingUserChange): string | undefined {
  const text = waitingTexts[optType];
  return text && strings(text);
}
