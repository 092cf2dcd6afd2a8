import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { Config } from '@orsel/foundation/session/Config';
import { fetchPendingUserChanges, fetchUsersAndPendingChanges, isSameId } from './lockUsers';

// The cloud stores a command as a task until the lock executes it. If the response is lost, the app can't
// just send the command again: the cloud rejects it while the task is pending, and afterwards the lock would
// execute it a second time. So these functions check whether the first attempt has succeeded.
// `includePending`: whether a pending task counts as success. Callers pass false if the task may belong to an
// older command, which may contain another name or password.

const { GENERAL_LOCK_USER_REMOTE_SETTING_TYPE: settingType } = remoteOperations;

type Card = CardDeviceInfoModel;

interface PhoneOfUser {
  readonly phoneNumber: string;
  readonly countryCode: string;
  /** ID of the lock user to whom the phone number is added. Empty for a new user. */
  readonly toLocalUid: number | string;
}

/** Returns whether the lock knows this phone. `includePending` also counts a pending task that adds it. */
export function includesPhone(
  { users, pendingChanges }: Awaited<ReturnType<typeof fetchUsersAndPendingChanges>>,
  phone: PhoneOfUser,
  includePending: boolean,
): boolean {
  // Only pending tasks that add a phone contain a phone number.
  const phones = [
    ...users.map(({ phoneNumber, countryCode, id }) => ({ phoneNumber, countryCode, owner: id })),
    ...(includePending ? pendingChanges : []).map((task) => ({ ...task, owner: task.toLocalUid })),
  ];
  return phones.some(
    ({ phoneNumber, countryCode, owner }) =>
      phoneNumber === phone.phoneNumber &&
      countryCode === phone.countryCode &&
      (phone.toLocalUid === '' || isSameId(owner, phone.toLocalUid)),
  );
}

/**
 * Returns whether the lock has deleted the phone of the account `userId`. `includePending` also counts a
 * pending task that deletes it.
 */
export async function isPhoneDeleted(
  card: Card,
  userId: number | string,
  includePending = true,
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

/**
 * Returns whether a change of the signed-in user's password is pending. `kind`: the type of the change, e.g.
 * `AddPasswordToOriginalUser`.
 */
export async function isPasswordChangePending({ deviceId }: Card, kind: number): Promise<boolean> {
  const userId = Config.getInstance().getUserId();
  const tasks = await fetchPendingUserChanges({ deviceId, optType: kind });
  return tasks.some(({ optType, toUid }) => optType === kind && isSameId(toUid, userId));
}
