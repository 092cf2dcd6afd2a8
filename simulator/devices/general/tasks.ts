import type { PendingUserSetting } from '@orsel/cloud/api/responses/generalLock';
import { JPushType } from '@orsel/cloud/push/JPushType';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import type { FeatureData, LockParams, ManagementData } from '@orsel/generallock/types';
import type { Account } from '../../cloud/accounts/Account';
import { order, outcomeOf, suspend, takeBack } from '../../cloud/locks/accessChanges';
import { wordsFor } from '../../cloud/pickTranslation';
import { Refusal } from '../../ServiceError';
import { names } from '../../sample/translations';
import { nameField, nameIn } from '../lock/fields';
import type { LockKey, LockUser } from '../lock/usersAndKeys';
import type { GeneralLock, Task } from './GeneralLock';
import { digest, type Phone } from './People';

// What apps ask of a General lock. Each function gives the task that the cloud files.

const { GENERAL_LOCK_MOP: mop, GENERAL_LOCK_USER_REMOTE_SETTING_TYPE: setting } = remoteOperations;
const GOOD = 0;
const WRONG_PASSWORD = 446;

/** What whoever has asked hears of it. */
const words = {
  phoneRemoved: names('A phone number was removed.', '手机号已删除。', '手機號已刪除。'),
  passwordChanged: names('Your password was changed.', '您的密码已修改。', '您的密碼已修改。'),
  mistyped: names('The password was wrong.', '密码错误。', '密碼錯誤。'),
};

/** Of the app user who asks, and what they have typed, as its MD5 in hex. */
interface Authority {
  readonly by: Phone;
  readonly proof: string;
}

/** The lock takes its user's own password, and the administrator's where that is managed from afar. */
function resultOf(home: GeneralLock, { by, proof }: Authority): number {
  const own = home.people.passwordOf(by.user);
  const admin = home.has('RemoteDualPwd') && digest(home.lock.adminPassword ?? '');
  const isGood = proof ? proof === own || proof === admin : !own;
  return isGood ? GOOD : WRONG_PASSWORD;
}

const management = (
  by: Phone,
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

export function addPhone(home: GeneralLock, authority: Authority, added: AddedPhone): Task {
  const { account, name, user, secret, sealed } = added;
  const { phoneNumber, countryCode, userId } = account;
  if (account.has(home.lock.serial)) {
    throw new Refusal('ERR_HTTP_SERVER_DATA_EXIST', `The lock has ${phoneNumber} already`);
  }
  const optType = user ? setting.AddPhoneNumberToOriginalUser : setting.AddNewUser;
  return {
    kind: 'people',
    shown: {
      ...shown(home, optType, userId, user?.id ?? ''),
      toNickname: name,
      phoneNumber,
      countryCode,
    },
    carryOut() {
      const result = resultOf(home, authority);
      if (result === GOOD) {
        home.people.addPhone(account, user ?? home.people.addUser(name), secret, sealed);
        account.owns(home);
      }
      home.record(9, management(authority.by, { targetName: masked(account) }, result));
      home.push(JPushType.JPUSH_GENERAL_LOCK_REMOTE_ADD_PHONE_NUMBER, '', {
        extData: JSON.stringify({ result, phoneNumber }),
      });
    },
  };
}

/** Without an authority the person gives up the lock themselves. */
export function removePhone(home: GeneralLock, phone: Phone, authority?: Authority): Task {
  const { account, user } = phone;
  const optType = setting.DeletePhoneNumberFromOriginalUser;
  return {
    kind: 'people',
    shown: shown(home, optType, account.userId, user.id),
    carryOut() {
      const result = authority ? resultOf(home, authority) : GOOD;
      if (result === GOOD) {
        account.loses(home.lock.serial);
        home.people.removePhone(phone);
      }
      const by = authority?.by ?? phone;
      home.record(10, management(by, { targetName: masked(account) }, result));
      const text = wordsFor(home.lock.world, result === GOOD ? words.phoneRemoved : words.mistyped);
      home.push(JPushType.JPUSH_GENERAL_LOCK_REMOTE_DEL_PHONE_NUMBER, text);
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
  home: GeneralLock,
  kind: number,
  authority: Authority,
  next: string | undefined,
): Task {
  const { by } = authority;
  const [optType = 0, recordType = 0] = passwordChanges[kind] ?? [];
  return {
    kind: 'people',
    shown: shown(home, optType, by.account.userId, by.user.id),
    carryOut() {
      const result = resultOf(home, authority);
      if (result === GOOD) {
        home.people.setPassword(by.user, next);
      }
      home.record(recordType, management(by, {}, result));
      const text = wordsFor(
        home.lock.world,
        result === GOOD ? words.passwordChanged : words.mistyped,
      );
      home.push(JPushType.JPUSH_GENERAL_LOCK_REMOTE_MANAGER_PERSONAL_DEVICE_PWD, text);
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
  home: GeneralLock,
  kind: number,
  authority: Authority,
  subject: LockUser | LockKey,
): Task {
  const { lock } = home;
  const enable = kind === mop.RemoteEnableUser || kind === mop.RemoteEnableKey;
  const [recordType = 0, pushType = 0] = suspensions[kind] ?? [];
  const owner = 'user' in subject ? lock.user(subject.user) : subject;
  order(lock, { subject, enable, operatorId: authority.by.account.userId });
  return {
    carryOut() {
      const result = resultOf(home, authority);
      takeBack(lock, subject);
      if (result === GOOD) {
        suspend(subject, !enable);
      }
      const target = {
        targetName: nameIn(subject.name),
        tgtOwnerName: owner && nameIn(owner.name),
      };
      home.record(recordType, management(authority.by, target, result));
      const text =
        result === GOOD
          ? outcomeOf(lock.world, subject, enable)
          : wordsFor(lock.world, words.mistyped);
      home.push(pushType, text);
    },
    lapse: () => takeBack(lock, subject),
  };
}

/** `name` is in GBK. */
export function rename(home: GeneralLock, user: LockUser, name: Buffer): Task {
  const { newNames } = home.people;
  const travelling = name.toString('hex').toUpperCase();
  newNames.set(user, travelling);
  const settle = () => {
    if (newNames.get(user) === travelling) {
      newNames.delete(user);
    }
  };
  return {
    carryOut() {
      settle();
      user.name = nameField(nameIn(name));
      home.record(18, { optType: 4, localUid: user.id });
      home.push(JPushType.JPUSH_LOCK_UPDATE_USER_NAME, { deviceId: home.deviceId });
    },
    lapse: settle,
  };
}

export function changeSetting(
  home: GeneralLock,
  by: Phone,
  { optType, setVal }: { readonly optType: number; readonly setVal: string },
): Task {
  const change = (value: { status?: string; tmpStatus?: string }) => {
    home.settings = home.settings.map((one) =>
      one.optType === optType ? { ...one, ...value } : one,
    );
  };
  const before = home.settings.find((one) => one.optType === optType)?.status;
  change({ tmpStatus: setVal });
  return {
    kind: 'setting',
    carryOut() {
      change({ status: setVal });
      const { userId: uid, nickName: uidNickname } = by.account;
      home.record(14, { initiatorType: 1, uid, uidNickname, optType, setVal, result: GOOD });
      home.push(JPushType.JPUSH_LOCK_RECORD);
    },
    lapse: () => change({ tmpStatus: before }),
  };
}

/** A key of the building gets its user: the lock's records name them from now on, and for the past. */
export function bindKey(
  home: GeneralLock,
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
    shown: { ...shown(home, setting.BindBJ6ToUser, '', user.id), masterUid },
    carryOut() {
      home.operateRecords = home.operateRecords.map((row) => ({
        ...row,
        data: named(row.data),
      }));
      home.record(26, { ...key, userName: nameIn(user.name) });
      home.push(JPushType.JPUSH_LOCK_RECORD);
    },
  };
}

/** The switches of which the lock keeps a record. */
const recorded = ['m_lock', 'm_arm', 'm_child', 'm_care'] as const;

/** The lock takes over all that the app's side says. */
export function takeOverParams(home: GeneralLock, { u_time, ...asked }: LockParams): Task {
  return {
    carryOut() {
      const { lock: before } = home.params;
      home.params.lock = { ...before, ...asked, u_time: home.lock.world.clock.now() };
      for (const type of recorded) {
        const val = asked[type];
        if (val === undefined || val === before[type]) {
          continue;
        }
        home.record(17, { type, val, initiatorType: 1, submitType: 0 } satisfies FeatureData);
      }
      home.push(JPushType.JPUSH_LOCK_RECORD);
    },
  };
}
