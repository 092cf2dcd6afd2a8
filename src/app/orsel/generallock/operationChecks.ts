import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { Config } from '@orsel/foundation/session/Config';
import { fetchPendingSettings, fetchUsersAndSettings, isSameId } from './lockUsers';

// The cloud may have accepted a command although its response was lost. A retry would be rejected while the
// task is pending, and executed a second time afterwards. So these functions check whether the first attempt
// has succeeded.
// `includePending`: true if a pending task counts as success. Set it to false if the cloud has rejected the
// command. The pending task is then an older one and may contain another name or password.

const { GENERAL_LOCK_USER_REMOTE_SETTING_TYPE: settingType } = remoteOperations;

type Card = CardDeviceInfoModel;

interface PhoneOfUser {
  readonly phoneNumber: string;
  readonly countryCode: string;
  /** ID of the lock user who gets the phone. Empty for a new user. */
  readonly toLocalUid: number | string;
}

/** Returns whether the lock knows this phone. `includePending` also counts a pending task that adds it. */
export function includesPhone(
  { users, settings }: Awaited<ReturnType<typeof fetchUsersAndSettings>>,
  phone: PhoneOfUser,
  includePending: boolean,
): boolean {
  const phones = [
    ...users.map(({ phoneNumber, countryCode, id }) => ({ phoneNumber, countryCode, owner: id })),
    ...(includePending ? settings : []).map((task) => ({ ...task, owner: task.toLocalUid })),
  ];
  return phones.some(
    ({ phoneNumber, countryCode, owner }) =>
      phoneNumber === phone.phoneNumber &&
      countryCode === phone.countryCode &&
      (phone.toLocalUid === '' || isSameId(owner, phone.toLocalUid)),
  );
}

/**
 * Returns whether the lock has deleted the phone of this account. `includePending` also counts a pending task
 * that deletes it.
 */
export async function isPhoneDeleted(
  card: Card,
  userId: number | string,
  includePending = true,
): Promise<boolean> {
  const { users, settings } = await fetchUsersAndSettings(card);
  const isDeletionPending = settings.some(
    ({ optType, toUid }) =>
      optType === settingType.DeletePhoneNumberFromOriginalUser && isSameId(toUid, userId),
  );
  return (
    (includePending && isDeletionPending) || !users.some((user) => isSameId(user.userId, userId))
  );
}

/** `kind`: one of the three changes of the signed-in user's password. */
export async function isPasswordChanging({ deviceId }: Card, kind: number): Promise<boolean> {
  const userId = Config.getInstance().getUserId();
  const tasks = await fetchPendingSettings({ deviceId, optType: kind });
  return tasks.some(({ optType, toUid }) => optType === kind && isSameId(toUid, userId));
}
