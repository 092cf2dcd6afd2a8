import type { PendingUserSetting } from '@orsel/cloud/api/responses/generalLock';
import { JPushType } from '@orsel/cloud/push/JPushType';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import type { FeatureData, LockParams, ManagementData } from '@orsel/generallock/types';
import type { Account } from '../../cloud/accounts/Account';
import {
  accessChangeMessage,
  cancelAccessChange,
  queueAccessChange,
  setSuspended,
} from '../../cloud/locks/accessChanges';
import { pickTranslation } from '../../cloud/pickTranslation';
import { ServiceError } from '../../ServiceError';
import { translations } from '../../sample/translations';
import { decodeName, encodeName } from '../lock/fields';
import type { LockKey, LockUser } from '../lock/usersAndKeys';
import type { GeneralLock, Task } from './GeneralLock';
import { hashPassword, type PairedPhone } from './People';

// What apps ask of a General lock. Each function gives the task that the cloud files.

const { GENERAL_LOCK_MOP: mop, GENERAL_LOCK_USER_REMOTE_SETTING_TYPE: setting } = remoteOperations;
const SUCCESS = 0;
const WRONG_PASSWORD = 446;

/** What whoever has asked hears of it. */
const words = {
  phoneRemoved: translations('A phone number was removed.', '手机号已删除。', '手機號已刪除。'),
  passwordChanged: translations(
    'Your password was changed.',
    '您的密码已修改。',
    '您的密碼已修改。',
  ),
  mistyped: translations('The password was wrong.', '密码错误。', '密碼錯誤。'),
};

/** Of the app user who asks, and what they have typed, as its MD5 in hex. */
interface Credentials {
  readonly by: PairedPhone;
  readonly proof: string;
}

/** The lock takes its user's own password, and the administrator's where that is managed from afar. */
function checkCredentials(generalLock: GeneralLock, { by, proof }: Credentials): number {
  const own = generalLock.people.getPasswordHash(by.user);
  const admin =
    generalLock.hasFeature('RemoteDualPwd') && hashPassword(generalLock.lock.adminPassword ?? '');
  const isGood = proof ? proof === own || proof === admin : !own;
  return isGood ? SUCCESS : WRONG_PASSWORD;
}

const toManagementData = (
  by: PairedPhone,
  target: Partial<ManagementData>,
  result: number,
): ManagementData => ({
  uid: by.account.userId,
  userNickname: by.account.nickName,
  handlerType: 0,
  targetName: '',
  ...target,
  result,
});

const shown = (
  { lock }: GeneralLock,
  optType: number,
  toUid: number | string,
  toLocalUid: number | string,
): PendingUserSetting => ({
  optType,
  toUid,
  toLocalUid,
  ctime: lock.world.clock.now(),
  status: 0,
});

const masked = ({ countryCode, phoneNumber }: Account) =>
  `+${countryCode} ${phoneNumber.replace(/(\d{3})\d{4}/, '$1****')}`;

export interface AddedPhone {
  readonly account: Account;
  readonly name: string;
  /** Nobody: the phone's owner becomes a new user. */
  readonly user: LockUser | undefined;
  readonly secret: Buffer;
  /** The same under the account's key, when the app that asks has put it there. */
  readonly sealed: string | undefined;
}

export function addPhone(
  generalLock: GeneralLock,
  credentials: Credentials,
  added: AddedPhone,
): Task {
  const { account, name, user, secret, sealed } = added;
  const { phoneNumber, countryCode, userId } = account;
  if (account.hasDevice(generalLock.lock.serial)) {
    throw new ServiceError('ERR_HTTP_SERVER_DATA_EXIST', `The lock has ${phoneNumber} already`);
  }
  const optType = user ? setting.AddPhoneNumberToOriginalUser : setting.AddNewUser;
  return {
    kind: 'people',
    pendingSetting: {
      ...shown(generalLock, optType, userId, user?.id ?? ''),
      toNickname: name,
      phoneNumber,
      countryCode,
    },
    apply() {
      const result = checkCredentials(generalLock, credentials);
      if (result === SUCCESS) {
        generalLock.people.addPhone(
          account,
          user ?? generalLock.people.addUser(name),
          secret,
          sealed,
        );
        account.addDevices(generalLock);
      }
      generalLock.addRecord(
        9,
        toManagementData(credentials.by, { targetName: masked(account) }, result),
      );
      generalLock.sendPush(JPushType.JPUSH_GENERAL_LOCK_REMOTE_ADD_PHONE_NUMBER, '', {
        extData: JSON.stringify({ result, phoneNumber }),
      });
    },
  };
}

/** Without an authority the person gives up the lock themselves. */
export function removePhone(
  generalLock: GeneralLock,
  phone: PairedPhone,
  credentials?: Credentials,
): Task {
  const { account, user } = phone;
  const optType = setting.DeletePhoneNumberFromOriginalUser;
  return {
    kind: 'people',
    pendingSetting: shown(generalLock, optType, account.userId, user.id),
    apply() {
      const result = credentials ? checkCredentials(generalLock, credentials) : SUCCESS;
      if (result === SUCCESS) {
        account.removeDevice(generalLock.lock.serial);
        generalLock.people.removePhone(phone);
      }
      const by = credentials?.by ?? phone;
      generalLock.addRecord(10, toManagementData(by, { targetName: masked(account) }, result));
      const text = pickTranslation(
        generalLock.lock.world,
        result === SUCCESS ? words.phoneRemoved : words.mistyped,
      );
      generalLock.sendPush(JPushType.JPUSH_GENERAL_LOCK_REMOTE_DEL_PHONE_NUMBER, text);
    },
  };
}

/** By the kind of operation: how the app shows it, and the type of its record. */
const passwordChanges: Readonly<Record<number, readonly [optType: number, type: number]>> = {
  [mop.RemoteAddPassword]: [setting.AddPasswordToOriginalUser, 11],
  [mop.RemoteChangePassword]: [setting.ChangePasswordFromOriginalUser, 12],
  [mop.RemoteDeletePassword]: [setting.DeletePasswordFromOriginalUser, 13],
};

/** `next`: none deletes the password. */
export function changePassword(
  generalLock: GeneralLock,
  kind: number,
  credentials: Credentials,
  next: string | undefined,
): Task {
  const { by } = credentials;
  const [optType = 0, recordType = 0] = passwordChanges[kind] ?? [];
  return {
    kind: 'people',
    pendingSetting: shown(generalLock, optType, by.account.userId, by.user.id),
    apply() {
      const result = checkCredentials(generalLock, credentials);
      if (result === SUCCESS) {
        generalLock.people.setPassword(by.user, next);
      }
      generalLock.addRecord(recordType, toManagementData(by, {}, result));
      const text = pickTranslation(
        generalLock.lock.world,
        result === SUCCESS ? words.passwordChanged : words.mistyped,
      );
      generalLock.sendPush(JPushType.JPUSH_GENERAL_LOCK_REMOTE_MANAGER_PERSONAL_DEVICE_PWD, text);
    },
  };
}

/** By the kind of operation: the types of its record and of its push. */
const suspensions: Readonly<Record<number, readonly [record: number, push: number]>> = {
  [mop.RemoteDisableUser]: [5, JPushType.JPUSH_GENERAL_LOCK_REMOTE_TRUN_OFF_USER],
  [mop.RemoteEnableUser]: [6, JPushType.JPUSH_GENERAL_LOCK_REMOTE_TRUN_ON_USER],
  [mop.RemoteDisableKey]: [7, JPushType.JPUSH_GENERAL_LOCK_REMOTE_TRUN_OFF_KEY],
  [mop.RemoteEnableKey]: [8, JPushType.JPUSH_GENERAL_LOCK_REMOTE_TRUN_ON_KEY],
};

/** Switches a user or one of their keys off or on. */
export function suspendOrResume(
  generalLock: GeneralLock,
  kind: number,
  credentials: Credentials,
  subject: LockUser | LockKey,
): Task {
  const { lock } = generalLock;
  const enable = kind === mop.RemoteEnableUser || kind === mop.RemoteEnableKey;
  const [recordType = 0, pushType = 0] = suspensions[kind] ?? [];
  const owner = 'userId' in subject ? lock.findUser(subject.userId) : subject;
  queueAccessChange(lock, { subject, enable, operatorId: credentials.by.account.userId });
  return {
    apply() {
      const result = checkCredentials(generalLock, credentials);
      cancelAccessChange(lock, subject);
      if (result === SUCCESS) {
        setSuspended(subject, !enable);
      }
      const target = {
        targetName: decodeName(subject.name),
        tgtOwnerName: owner && decodeName(owner.name),
      };
      generalLock.addRecord(recordType, toManagementData(credentials.by, target, result));
      const text =
        result === SUCCESS
          ? accessChangeMessage(lock.world, subject, enable)
          : pickTranslation(lock.world, words.mistyped);
      generalLock.sendPush(pushType, text);
    },
    onExpire: () => cancelAccessChange(lock, subject),
  };
}

/** `name` is in GBK. */
export function renameUser(generalLock: GeneralLock, user: LockUser, name: Buffer): Task {
  const { pendingNames } = generalLock.people;
  const travelling = name.toString('hex').toUpperCase();
  pendingNames.set(user, travelling);
  const settle = () => {
    if (pendingNames.get(user) === travelling) {
      pendingNames.delete(user);
    }
  };
  return {
    apply() {
      settle();
      user.name = encodeName(decodeName(name));
      generalLock.addRecord(18, { optType: 4, localUid: user.id });
      generalLock.sendPush(JPushType.JPUSH_LOCK_UPDATE_USER_NAME, {
        deviceId: generalLock.deviceId,
      });
    },
    onExpire: settle,
  };
}

export function changeSetting(
  generalLock: GeneralLock,
  by: PairedPhone,
  { optType, setVal }: { readonly optType: number; readonly setVal: string },
): Task {
  const change = (value: { status?: string; tmpStatus?: string }) => {
    generalLock.settings = generalLock.settings.map((one) =>
      one.optType === optType ? { ...one, ...value } : one,
    );
  };
  const before = generalLock.settings.find((one) => one.optType === optType)?.status;
  change({ tmpStatus: setVal });
  return {
    kind: 'setting',
    apply() {
      change({ status: setVal });
      const { userId: uid, nickName: uidNickname } = by.account;
      generalLock.addRecord(14, {
        initiatorType: 1,
        uid,
        uidNickname,
        optType,
        setVal,
        result: SUCCESS,
      });
      generalLock.sendPush(JPushType.JPUSH_LOCK_RECORD);
    },
    onExpire: () => change({ tmpStatus: before }),
  };
}

/** A key of the building gets its user: the lock's records name them from now on, and for the past. */
export function bindKey(
  generalLock: GeneralLock,
  user: LockUser,
  key: { readonly masterUid: string; readonly authType: number },
): Task {
  const { masterUid } = key;
  /** The sample's records hold records, later ones their text. */
  const named = (data: unknown) => {
    const event = typeof data === 'string' ? JSON.parse(data) : Object(data);
    return event.masterUid === masterUid ? { identityId: user.id, ...event } : data;
  };
  return {
    kind: 'people',
    pendingSetting: { ...shown(generalLock, setting.BindBJ6ToUser, '', user.id), masterUid },
    apply() {
      generalLock.operateRecords = generalLock.operateRecords.map((row) => ({
        ...row,
        data: named(row.data),
      }));
      generalLock.addRecord(26, { ...key, userName: decodeName(user.name) });
      generalLock.sendPush(JPushType.JPUSH_LOCK_RECORD);
    },
  };
}

/** The switches of which the lock keeps a record. */
const recorded = ['m_lock', 'm_arm', 'm_child', 'm_care'] as const;

/** The lock takes over all that the app's side says. */
export function applyParams(generalLock: GeneralLock, { u_time, ...asked }: LockParams): Task {
  return {
    apply() {
      const { lock: before } = generalLock.params;
      generalLock.params.lock = { ...before, ...asked, u_time: generalLock.lock.world.clock.now() };
      for (const type of recorded) {
        const val = asked[type];
        if (val === undefined || val === before[type]) {
          continue;
        }
        generalLock.addRecord(17, {
          type,
          val,
          initiatorType: 1,
          submitType: 0,
        } satisfies FeatureData);
      }
      generalLock.sendPush(JPushType.JPUSH_LOCK_RECORD);
    },
  };
}
