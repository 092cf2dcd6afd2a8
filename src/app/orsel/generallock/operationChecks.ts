import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { Config } from '@orsel/foundation/session/Config';
import { fetchUsersAndSettings, isSameId, pendingSettings } from './lockUsers';

// The cloud may have taken an order whose answer was lost. Given again it would be refused for as long as
// it waits for the lock, and later be carried out twice. These look what has come of it.
// One that is refused may have another name or password than the one that waits: without `mayWait` only what
// the lock has done already counts.

const { GENERAL_LOCK_USER_REMOTE_SETTING_TYPE: setting } = remoteOperations;

type Card = CardDeviceInfoModel;

interface PhoneOfUser {
  readonly phoneNumber: string;
  readonly countryCode: string;
  /** The lock user whose phone it is to be; empty for a new one. */
  readonly toLocalUid: number | string;
}

/** Whether the lock knows this phone or, with `mayWait`, has a pending task to add it. */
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

/** Whether the lock knows the phone of this account no longer, or is to forget it. */
export async function isWithoutPhone(
  card: Card,
  userId: number | string,
  includePending = true,
): Promise<boolean> {
  const { users, settings } = await fetchUsersAndSettings(card);
  const isLeaving = settings.some(
    ({ optType, toUid }) =>
      optType === setting.DeletePhoneNumberFromOriginalUser && isSameId(toUid, userId),
  );
  return (includePending && isLeaving) || !users.some((user) => isSameId(user.userId, userId));
}

/** `kind`: one of the three changes of the signed-in user's password. */
export async function isPasswordChanging({ deviceId }: Card, kind: number): Promise<boolean> {
  const userId = Config.getInstance().getUserId();
  const tasks = await pendingSettings({ deviceId, optType: kind });
  return tasks.some(({ optType, toUid }) => optType === kind && isSameId(toUid, userId));
}
