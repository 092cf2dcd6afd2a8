import { GENERAL_LOCK_API } from '@orsel/cloud/api/GENERAL_LOCK_API';
import type { GeneralLockAuth, PendingUserSetting } from '@orsel/cloud/api/responses/generalLock';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { isRecord } from '@orsel/devices/coerce';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { locks } from '@orsel/foundation/constants/locks';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { Config } from '@orsel/foundation/session/Config';
import { currentUserSettings } from '@orsel/foundation/storage/currentUserSettings';
import { parseJsonObject } from '@orsel/foundation/utils/parseJsonObject';
import { twoDigits } from '@orsel/foundation/utils/twoDigits';
import { getUserDetail, getUserRows, type ListedUser } from '@orsel/lockfamilies/tolvin/users';
import { ExpectedFailure } from './shared/expectedFailures';
import { getKeepAlive, ONLINE, requireKeepAlive } from './shared/keepAlive';
import { getAuthDetail } from './shared/lockKeys';

const pending = remoteOperations.GENERAL_LOCK_USER_REMOTE_SETTING_TYPE;
const { QEV } = locks.USE_LOCAL_KEY_TYPE;

export const isSameId = (a: string | number, b: string | number) => String(a) === String(b);

export interface SettingQuery {
  readonly deviceId: string;
  /** A `GENERAL_LOCK_USER_REMOTE_SETTING_TYPE`; all of them without it. */
  readonly optType?: number;
}

/** What the lock has still to do about its users. */
export async function pendingSettings(query: SettingQuery): Promise<PendingUserSetting[]> {
  const { data } = await GENERAL_LOCK_API.GENERAL_LOCK_GET_USER_REMOTE_SETTING_STATE(query);
  return (data ?? []).filter(isRecord);
}

/** All users of a lock, and what it has still to do about them. */
export async function fetchUsersAndSettings(card: CardDeviceInfoModel) {
  const [users, settings] = await Promise.all([
    getUserRows(card, QEV),
    pendingSettings({ deviceId: card.deviceId }),
  ]);
  return { users, settings };
}

export interface ShareUsers {
  /** To whom a phone can be added. */
  readonly notSettingPhoneUserList: readonly ListedUser[];
  /** And those who are being added. */
  readonly allUserList: readonly (ListedUser | PendingUserSetting)[];
}

export async function getShareUsers(card: CardDeviceInfoModel): Promise<ShareUsers> {
  const [{ users, settings }] = await Promise.all([
    fetchUsersAndSettings(card),
    card.shareUserNeedDeviceKeepAlive && requireKeepAlive(card),
  ]);
  const getsPhone = ({ id }: ListedUser) =>
    settings.some(
      ({ optType, toLocalUid }) =>
        optType === pending.AddPhoneNumberToOriginalUser && isSameId(toLocalUid, id),
    );
  const added: readonly number[] = [pending.AddNewUser, pending.AddPhoneNumberToOriginalUser];
  return {
    notSettingPhoneUserList: users.filter((user) => !user.phoneNumber && !getsPhone(user)),
    allUserList: [...users, ...settings.filter(({ optType }) => added.includes(optType))],
  };
}

/** Gives what the signed-in user may do on the lock if there is a password, and it will stay. */
export async function getPasswordState({
  deviceId,
}: CardDeviceInfoModel): Promise<GeneralLockAuth> {
  const userId = Config.getInstance().getUserId();
  const [detail, settings] = await Promise.all([
    getAuthDetail(deviceId),
    pendingSettings({ deviceId }),
  ]);
  const ofPassword: readonly number[] = [
    pending.AddPasswordToOriginalUser,
    pending.ChangePasswordFromOriginalUser,
    pending.DeletePasswordFromOriginalUser,
  ];
  if (
    settings.some(({ optType, toUid }) => ofPassword.includes(optType) && isSameId(toUid, userId))
  ) {
    throw new ExpectedFailure(DomainType.GENERAL_LOCK_LOCAL_USER_PASSWORD_REMOTE_OPERATING);
  }
  if (!detail.isPasswordEnabled) {
    throw new ExpectedFailure(DomainType.LOCAL_MANAGER_GET_GENERAL_AUTH_DETAIL_NOT_SET_USER_PWD);
  }
  return detail;
}

/** Whether the user should be asked to set a password; undefined while they could not do it. */
export async function needsPassword(
  card: CardDeviceInfoModel,
  user: ListedUser,
): Promise<boolean | undefined> {
  const { deviceId, supportRemoteParameterSet } = card;
  const settings = currentUserSettings();
  if ((await settings.getNoShowUserNeedSetPwdPopDeviceList()).includes(deviceId)) {
    return false;
  }
  const mustBeKept = card.updateUserPasswordNeedDeviceKeepAlive;
  if (mustBeKept && (await getKeepAlive(deviceId, supportRemoteParameterSet)) !== ONLINE) {
    return undefined;
  }
  const { data: detail } = await getUserDetail(card, user);
  if (detail?.passwordEnabled) {
    return false;
  }
  const optType = pending.AddPasswordToOriginalUser;
  const added = await pendingSettings({ deviceId, optType });
  return !added.some(
    (setting) => setting.optType === optType && isSameId(setting.toUid, user.userId),
  );
}

export interface UserUnlockPeriod {
  readonly enabled: number;
  readonly timeType: number;
  /** "HH:mm", as the next. */
  readonly startTime: string;
  readonly endTime: string;
  readonly repeatType: number;
  /** A bit for each weekday, Monday the lowest. */
  readonly repeatDays: number;
  /** In seconds; 0 is none. */
  readonly effectiveTime: number;
  readonly expireTime: number;
}

const NO_PERIOD = 2;
const always: UserUnlockPeriod = {
  enabled: 0,
  timeType: 0,
  startTime: '00:00',
  endTime: '23:59',
  repeatType: 0,
  repeatDays: 127,
  effectiveTime: 0,
  expireTime: 0,
};

/** When the user may open the lock. */
export async function getUnlockPeriod(deviceId: string, userId: number | string) {
  const { data } = await GENERAL_LOCK_API.GET_USER_UNLOCK_PERIOD({ deviceId, userId });
  const told = data?.extData;
  if (!data || !told) {
    return { status: data?.status ?? NO_PERIOD, extData: always };
  }
  const period: UserUnlockPeriod = {
    ...always,
    ...(typeof told === 'string' ? parseJsonObject(told) : told),
  };
  const { startTime, endTime } = period;
  const extData = { ...period, startTime: clockTime(startTime), endTime: clockTime(endTime) };
  return { status: data.status, extData };
}

/** With two digits each, as such times are compared. */
const clockTime = (text: string) => text.split(':').map(twoDigits).join(':');
