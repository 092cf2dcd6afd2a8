import type { PendingUserChange } from '@orsel/cloud/api/responses/generalLock';
import type { PhoneNumber } from '@orsel/cloud/keys/keyService';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { Config } from '@orsel/foundation/session/Config';
import type { ListedUser } from '@orsel/lockfamilies/tolvin/users';
import { fetchPendingUserChanges, fetchUsersAndPendingChanges, isSameId } from './lockUsers';

// The cloud stores a command as a task until the lock executes it. If the response is lost, the app can't
// just send the command again: the cloud rejects it while the task is pending, and afterwards the lock would
// execute it a second time. So these functions check whether the first attempt has succeeded.

const { GENERAL_LOCK_USER_REMOTE_SETTING_TYPE: settingType } = remoteOperations;

type Card = CardDeviceInfoModel;

interface PhoneOfUser {
  readonly phoneNumber: string;
  readonly countryCode: string;
  /** ID of the lock user to whom the phone number is added. Empty for a new user. */
  readonly toLocalUid: number | string;
}

const isSamePhoneAndUser = (
  phone: PhoneOfUser,
  { phoneNumber, countryCode }: Partial<PhoneNumber>,
  lockUserId: number | string,
) =>
  phoneNumber === phone.phoneNumber &&
  countryCode === phone.countryCode &&
  (phone.toLocalUid === '' || isSameId(lockUserId, phone.toLocalUid));

export const isPhoneOnLock = (users: readonly ListedUser[], phone: PhoneOfUser): boolean =>
  users.some((user) => isSamePhoneAndUser(phone, user, user.id));

/** Doesn't check the type of the tasks, because only those that add a phone contain a phone number. */
export const isPhonePending = (tasks: readonly PendingUserChange[], phone: PhoneOfUser): boolean =>
  tasks.some((task) => isSamePhoneAndUser(phone, task, task.toLocalUid));

/**
 * `userId`: the account that the phone belongs to. With `includePending`, also returns true while the
 * deletion is pending.
 */
export async function isPhoneDeleted(
  card: Card,
  userId: number | string,
  { includePending }: { readonly includePending: boolean },
): Promise<boolean> {
  const { users, pendingChanges } = await fetchUsersAndPendingChanges(card);
  const isDeletionPending = pendingChanges.some(
    ({ optType, toUid }) =>
      optType === settingType.DeletePhoneNumberFromOriginalUser && isSameId(toUid, userId),
  );
  return (
    (includePending && isDeletionPending) || !users.some((user) => isSameId(user.userId, userId))
  );
}

/** `kind`: the type of the change, e.g. `AddPasswordToOriginalUser`. */
export async function isPasswordChangePending({ deviceId }: Card, kind: number): Promise<boolean> {
  const userId = Config.getInstance().getUserId();
  const tasks = await fetchPendingUserChanges({ deviceId, optType: kind });
  return tasks.some(({ optType, toUid }) => optType === kind && isSameId(toUid, userId));
}
