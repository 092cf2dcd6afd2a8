import { GENERAL_LOCK_API } from '@orsel/cloud/api/GENERAL_LOCK_API';
import type { GeneralLockAuth, PendingUserChange } from '@orsel/cloud/api/responses/generalLock';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { locks } from '@orsel/foundation/constants/locks';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { Config } from '@orsel/foundation/session/Config';
import { currentUserSettings } from '@orsel/foundation/storage/currentUserSettings';
import { parseJsonObject } from '@orsel/foundation/utils/parseJsonObject';
import { twoDigits } from '@orsel/foundation/utils/twoDigits';
import { getUserDetail, getUserRows, type ListedUser } from '@orsel/lockfamilies/tolvin/users';
import { ExpectedFailure } from './shared/expectedFailures';
import { getKeepAlive, ON_AND_ONLINE, requireKeepAlive } from './shared/keepAlive';
import { getAuthDetail } from './shared/lockKeys';

const settingType = remoteOperations.GENERAL_LOCK_USER_REMOTE_SETTING_TYPE;
const { QEV } = locks.USE_LOCAL_KEY_TYPE;

export const isSameId = (a: string | number, b: string | number) => String(a) === String(b);

export interface PendingChangeQuery {
  readonly deviceId: string;
  /** One of `GENERAL_LOCK_USER_REMOTE_SETTING_TYPE`, or all of them if omitted. */
  readonly optType?: number;
}

export async function fetchPendingUserChanges(
  query: PendingChangeQuery,
): Promise<PendingUserChange[]> {
  const { data } = await GENERAL_LOCK_API.GENERAL_LOCK_GET_USER_REMOTE_SETTING_STATE(query);
  return data ?? [];
}

export async function fetchUsersAndPendingChanges(card: CardDeviceInfoModel) {
  const [users, pendingChanges] = await Promise.all([
    getUserRows(card, QEV),
    fetchPendingUserChanges({ deviceId: card.deviceId }),
  ]);
  return { users, pendingChanges };
}

export interface ShareUsers {
  /** Users to whom a phone can be added. */
  readonly notSettingPhoneUserList: readonly ListedUser[];
  /** All users, and the pending additions of users and phones. */
  readonly allUserList: readonly (ListedUser | PendingUserChange)[];
}

export async function getShareUsers(card: CardDeviceInfoModel): Promise<ShareUsers> {
  const [{ users, pendingChanges }] = await Promise.all([
    fetchUsersAndPendingChanges(card),
    card.shareUserNeedDeviceKeepAlive && requireKeepAlive(card),
  ]);
  const isGettingPhone = ({ id }: ListedUser) =>
    pendingChanges.some(
      ({ optType, toLocalUid }) =>
        optType === settingType.AddPhoneNumberToOriginalUser && isSameId(toLocalUid, id),
    );
  const additions: readonly number[] = [
    settingType.AddNewUser,
    settingType.AddPhoneNumberToOriginalUser,
  ];
  return {
    notSettingPhoneUserList: users.filter((user) => !user.phoneNumber && !isGettingPhone(user)),
    allUserList: [...users, ...pendingChanges.filter(({ optType }) => additions.includes(optType))],
  };
}

/**
 * Returns the signed-in user's permissions. Throws if the user has no password on the lock, or if the
 * password is being changed.
 */
export async function getPasswordState({
  deviceId,
}: CardDeviceInfoModel): Promise<GeneralLockAuth> {
  const userId = Config.getInstance().getUserId();
  const [detail, pendingChanges] = await Promise.all([
    getAuthDetail(deviceId),
    fetchPendingUserChanges({ deviceId }),
  ]);
  const passwordChanges: readonly number[] = [
    settingType.AddPasswordToOriginalUser,
    settingType.ChangePasswordFromOriginalUser,
    settingType.DeletePasswordFromOriginalUser,
  ];
  if (
    pendingChanges.some(
      ({ optType, toUid }) => passwordChanges.includes(optType) && isSameId(toUid, userId),
    )
  ) {
    throw new ExpectedFailure(DomainType.GENERAL_LOCK_LOCAL_USER_PASSWORD_REMOTE_OPERATING);
  }
  if (!detail.isPasswordEnabled) {
    throw new ExpectedFailure(DomainType.LOCAL_MANAGER_GET_GENERAL_AUTH_DETAIL_NOT_SET_USER_PWD);
  }
  return detail;
}

/** Returns undefined if the lock can't accept a password now. */
export async function shouldPromptForPassword(
  card: CardDeviceInfoModel,
  user: ListedUser,
): Promise<boolean | undefined> {
  const { deviceId, supportRemoteParameterSet } = card;
  const settings = currentUserSettings();
  if ((await settings.getNoShowUserNeedSetPwdPopDeviceList()).includes(deviceId)) {
    return false;
  }
  const needsKeepAlive = card.updateUserPasswordNeedDeviceKeepAlive;
  if (
    needsKeepAlive &&
    (await getKeepAlive(deviceId, supportRemoteParameterSet)) !== ON_AND_ONLINE
  ) {
    return undefined;
  }
  const { data: detail } = await getUserDetail(card, user);
  if (detail?.passwordEnabled) {
    return false;
  }
  const optType = settingType.AddPasswordToOriginalUser;
  const pendingPasswords = await fetchPendingUserChanges({ deviceId, optType });
  return !pendingPasswords.some(
    (change) => change.optType === optType && isSameId(change.toUid, user.userId),
  );
}

export interface UserUnlockPeriod {
  /** 1: the limits below apply. Otherwise the user may always open the lock. */
  readonly enabled: number;
  /** 0: all day. */
  readonly timeType: number;
  /** "HH:mm", like `endTime`. */
  readonly startTime: string;
  readonly endTime: string;
  /** 1: only on the days in `repeatDays`. */
  readonly repeatType: number;
  /** One bit per weekday. Monday is the lowest. */
  readonly repeatDays: number;
  /** Unix time in seconds, like `expireTime`. 0 means no limit. */
  readonly effectiveTime: number;
  readonly expireTime: number;
}

const NO_PERIOD = 2;
const unlimitedPeriod: UserUnlockPeriod = {
  enabled: 0,
  timeType: 0,
  startTime: '00:00',
  endTime: '23:59',
  repeatType: 0,
  repeatDays: 127,
  effectiveTime: 0,
  expireTime: 0,
};

/** Returns when a user may open the lock. `userId`: the user's ID on the lock. */
export async function getUnlockPeriod(deviceId: string, userId: number | string) {
  const { data } = await GENERAL_LOCK_API.GET_USER_UNLOCK_PERIOD({ deviceId, userId });
  const storedPeriod = data?.extData;
  if (!data || !storedPeriod) {
    return { status: data?.status ?? NO_PERIOD, extData: unlimitedPeriod };
  }
  const period: UserUnlockPeriod = {
    ...unlimitedPeriod,
    ...(typeof storedPeriod === 'string' ? parseJsonObject(storedPeriod) : storedPeriod),
  };
  const { startTime, endTime } = period;
  const extData = { ...period, startTime: padTime(startTime), endTime: padTime(endTime) };
  return { status: data.status, extData };
}

/** Pads hours and minutes to two digits, so that times can be compared as strings. */
const padTime = (text: string) => text.split(':').map(twoDigits).join(':');
