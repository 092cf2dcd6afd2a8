import type { PendingUserChange } from '@orsel/cloud/api/responses/generalLock';
import { JPushType } from '@orsel/cloud/push/JPushType';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import {
  AuthorisationChange,
  type FeatureData,
  type LockParams,
  type ManagementData,
} from '@orsel/generallock/types';
import type { Account } from '../../cloud/accounts/Account';
import {
  accessChangeMessage,
  cancelAccessChange,
  queueAccessChange,
  setDisabled,
} from '../../cloud/locks/accessChanges';
import { pickTranslation } from '../../cloud/pickTranslation';
import { ServiceError } from '../../ServiceError';
import { translations } from '../../sample/translations';
import { decodeName, encodeName } from '../lock/fields';
import type { LockKey, LockUser } from '../lock/usersAndKeys';
import type { GeneralLock, Task } from './GeneralLock';
import { hashPassword, type PairedPhone } from './People';

// Changes that apps request from a General lock. Each function returns a task, which the cloud queues. Only
// one task of each `kind` can be pending.

const {
  GENERAL_LOCK_MOP: operationTypes,
  GENERAL_LOCK_USER_REMOTE_SETTING_TYPE: pendingChangeTypes,
} = remoteOperations;

/** The `type` of the record that the lock adds after a change. */
const recordTypes = {
  USER_DISABLED: 5,
  USER_ENABLED: 6,
  KEY_DISABLED: 7,
  KEY_ENABLED: 8,
  PHONE_ADDED: 9,
  PHONE_REMOVED: 10,
  PASSWORD_ADDED: 11,
  PASSWORD_CHANGED: 12,
  PASSWORD_DELETED: 13,
  REMOTE_SETTING_CHANGED: 14,
  FEATURE_SWITCHED: 17,
  USER_OR_KEY_CHANGED: 18,
  BUILDING_KEY_ASSIGNED: 26,
};

const SUCCESS = 0;
const WRONG_PASSWORD = 446;

const pushTexts = {
  phoneRemoved: translations('A phone number was removed.', '手机号已删除。', '手機號已刪除。'),
  passwordChanged: translations(
    'Your password was changed.',
    '您的密码已修改。',
    '您的密碼已修改。',
  ),
  wrongPassword: translations('The password was wrong.', '密码错误。', '密碼錯誤。'),
};

interface Credentials {
  readonly by: PairedPhone;
  /** MD5, in hex. Empty if the user has no password. */
  readonly passwordHash: string;
}

function checkCredentials(generalLock: GeneralLock, { by, passwordHash }: Credentials): number {
  const ownHash = generalLock.people.getPasswordHash(by.user);
  const managementHash =
    generalLock.hasFeature('RemoteDualPwd') && hashPassword(generalLock.lock.adminPassword ?? '');
  const isCorrect = passwordHash
    ? passwordHash === ownHash || passwordHash === managementHash
    : !ownHash;
  return isCorrect ? SUCCESS : WRONG_PASSWORD;
}

const toManagementData = (
  by: PairedPhone,
  target: Partial<ManagementData>,
  result: number,
): ManagementData => ({
  uid: by.account.userId,
  userNickname: by.account.nickName,
  // 0: changed by a user.
  handlerType: 0,
  targetName: '',
  ...target,
  result,
});

const createPendingUserChange = (
  { lock }: GeneralLock,
  optType: number,
  toUid: number | string,
  toLocalUid: number | string,
): PendingUserChange => ({
  optType,
  toUid,
  toLocalUid,
  ctime: lock.world.clock.now(),
  status: 0,
});

const maskPhoneNumber = ({ countryCode, phoneNumber }: Account) =>
  `+${countryCode} ${phoneNumber.replace(/(\d{3})\d{4}/, '$1****')}`;

export interface AddedPhone {
  readonly account: Account;
  readonly name: string;
  /** Undefined to create a new user for the phone's owner. */
  readonly user: LockUser | undefined;
  readonly secret: Buffer;
  /** `secret`, encrypted with the account's key. Undefined if the app hasn't uploaded it. */
  readonly encryptedSecret: string | undefined;
}

export function addPhone(
  generalLock: GeneralLock,
  credentials: Credentials,
  added: AddedPhone,
): Task {
  const { account, name, user, secret, encryptedSecret } = added;
  const { phoneNumber, countryCode, userId } = account;
  if (account.hasDevice(generalLock.lock.serial)) {
    throw new ServiceError(
      'ERR_HTTP_SERVER_DATA_EXIST',
      `The lock already has the number ${phoneNumber}`,
    );
  }
  const optType = user
    ? pendingChangeTypes.AddPhoneNumberToOriginalUser
    : pendingChangeTypes.AddNewUser;
  return {
    kind: 'people',
    pendingUserChange: {
      ...createPendingUserChange(generalLock, optType, userId, user?.id ?? ''),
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
          encryptedSecret,
        );
        account.addDevices(generalLock);
      }
      generalLock.addRecord(
        recordTypes.PHONE_ADDED,
        toManagementData(credentials.by, { targetName: maskPhoneNumber(account) }, result),
      );
      generalLock.sendPush(JPushType.JPUSH_GENERAL_LOCK_REMOTE_ADD_PHONE_NUMBER, '', {
        extData: JSON.stringify({ result, phoneNumber }),
      });
    },
  };
}

/** Without `credentials`, a user removes their own phone. */
export function removePhone(
  generalLock: GeneralLock,
  phone: PairedPhone,
  credentials?: Credentials,
): Task {
  const { account, user } = phone;
  const optType = pendingChangeTypes.DeletePhoneNumberFromOriginalUser;
  return {
    kind: 'people',
    pendingUserChange: createPendingUserChange(generalLock, optType, account.userId, user.id),
    apply() {
      const result = credentials ? checkCredentials(generalLock, credentials) : SUCCESS;
      if (result === SUCCESS) {
        account.removeDevice(generalLock.lock.serial);
        generalLock.people.removePhone(phone);
      }
      const by = credentials?.by ?? phone;
      generalLock.addRecord(
        recordTypes.PHONE_REMOVED,
        toManagementData(by, { targetName: maskPhoneNumber(account) }, result),
      );
      const text = pickTranslation(
        generalLock.lock.world,
        result === SUCCESS ? pushTexts.phoneRemoved : pushTexts.wrongPassword,
      );
      generalLock.sendPush(JPushType.JPUSH_GENERAL_LOCK_REMOTE_DEL_PHONE_NUMBER, text);
    },
  };
}

const passwordChanges: Readonly<Record<number, readonly [optType: number, recordType: number]>> = {
  [operationTypes.RemoteAddPassword]: [
    pendingChangeTypes.AddPasswordToOriginalUser,
    recordTypes.PASSWORD_ADDED,
  ],
  [operationTypes.RemoteChangePassword]: [
    pendingChangeTypes.ChangePasswordFromOriginalUser,
    recordTypes.PASSWORD_CHANGED,
  ],
  [operationTypes.RemoteDeletePassword]: [
    pendingChangeTypes.DeletePasswordFromOriginalUser,
    recordTypes.PASSWORD_DELETED,
  ],
};

/** Deletes the password if `newPasswordHash` is undefined. */
export function changePassword(
  generalLock: GeneralLock,
  operation: number,
  credentials: Credentials,
  newPasswordHash: string | undefined,
): Task {
  const { by } = credentials;
  const [optType = 0, recordType = 0] = passwordChanges[operation] ?? [];
  return {
    kind: 'people',
    pendingUserChange: createPendingUserChange(generalLock, optType, by.account.userId, by.user.id),
    apply() {
      const result = checkCredentials(generalLock, credentials);
      if (result === SUCCESS) {
        generalLock.people.setPassword(by.user, newPasswordHash);
      }
      generalLock.addRecord(recordType, toManagementData(by, {}, result));
      const text = pickTranslation(
        generalLock.lock.world,
        result === SUCCESS ? pushTexts.passwordChanged : pushTexts.wrongPassword,
      );
      generalLock.sendPush(JPushType.JPUSH_GENERAL_LOCK_REMOTE_MANAGER_PERSONAL_DEVICE_PWD, text);
    },
  };
}

const accessChanges: Readonly<Record<number, readonly [recordType: number, pushType: number]>> = {
  [operationTypes.RemoteDisableUser]: [
    recordTypes.USER_DISABLED,
    JPushType.JPUSH_GENERAL_LOCK_REMOTE_TRUN_OFF_USER,
  ],
  [operationTypes.RemoteEnableUser]: [
    recordTypes.USER_ENABLED,
    JPushType.JPUSH_GENERAL_LOCK_REMOTE_TRUN_ON_USER,
  ],
  [operationTypes.RemoteDisableKey]: [
    recordTypes.KEY_DISABLED,
    JPushType.JPUSH_GENERAL_LOCK_REMOTE_TRUN_OFF_KEY,
  ],
  [operationTypes.RemoteEnableKey]: [
    recordTypes.KEY_ENABLED,
    JPushType.JPUSH_GENERAL_LOCK_REMOTE_TRUN_ON_KEY,
  ],
};

export function enableOrDisable(
  generalLock: GeneralLock,
  operation: number,
  credentials: Credentials,
  subject: LockUser | LockKey,
): Task {
  const { lock } = generalLock;
  const enable =
    operation === operationTypes.RemoteEnableUser || operation === operationTypes.RemoteEnableKey;
  const [recordType = 0, pushType = 0] = accessChanges[operation] ?? [];
  const owner = 'userId' in subject ? lock.findUser(subject.userId) : subject;
  // Only makes the app show the change as pending. The task below applies the change.
  queueAccessChange(lock, { subject, enable, operatorId: credentials.by.account.userId });
  return {
    apply() {
      const result = checkCredentials(generalLock, credentials);
      cancelAccessChange(lock, subject);
      if (result === SUCCESS) {
        setDisabled(subject, !enable);
      }
      const target = {
        targetName: decodeName(subject.name),
        tgtOwnerName: owner && decodeName(owner.name),
      };
      generalLock.addRecord(recordType, toManagementData(credentials.by, target, result));
      const text =
        result === SUCCESS
          ? accessChangeMessage(lock.world, subject, enable)
          : pickTranslation(lock.world, pushTexts.wrongPassword);
      generalLock.sendPush(pushType, text);
    },
    onExpire: () => cancelAccessChange(lock, subject),
  };
}

/** `name`: GBK bytes. */
export function renameUser(generalLock: GeneralLock, user: LockUser, name: Buffer): Task {
  const { pendingNames } = generalLock.people;
  const hexName = name.toString('hex').toUpperCase();
  pendingNames.set(user, hexName);
  const clearPendingName = () => {
    if (pendingNames.get(user) === hexName) {
      pendingNames.delete(user);
    }
  };
  return {
    apply() {
      clearPendingName();
      // Names on the lock always have 16 bytes.
      user.name = encodeName(decodeName(name));
      generalLock.addRecord(recordTypes.USER_OR_KEY_CHANGED, {
        optType: AuthorisationChange.USER_RENAMED,
        localUid: user.id,
      });
      generalLock.sendPush(JPushType.JPUSH_LOCK_UPDATE_USER_NAME, {
        deviceId: generalLock.deviceId,
      });
    },
    onExpire: clearPendingName,
  };
}

export function changeRemoteSetting(
  generalLock: GeneralLock,
  by: PairedPhone,
  { optType, setVal }: { readonly optType: number; readonly setVal: string },
): Task {
  // `status`: the lock's value. `tmpStatus`: the requested value. The change is pending while they differ.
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
      generalLock.addRecord(recordTypes.REMOTE_SETTING_CHANGED, {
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

/**
 * Assigns a building key to a user. The app finds a key's user in the records, so the task also adds the user
 * to the key's earlier records.
 */
export function assignBuildingKey(
  generalLock: GeneralLock,
  user: LockUser,
  key: { readonly masterUid: string; readonly authType: number },
): Task {
  const { masterUid: keyId } = key;
  /** `data` is an object in sample records, and JSON text in all others. */
  const addIdentityId = (data: unknown) => {
    const event = typeof data === 'string' ? JSON.parse(data) : Object(data);
    return event.masterUid === keyId ? { identityId: user.id, ...event } : data;
  };
  return {
    kind: 'people',
    pendingUserChange: {
      ...createPendingUserChange(generalLock, pendingChangeTypes.BindBJ6ToUser, '', user.id),
      masterUid: keyId,
    },
    apply() {
      generalLock.operateRecords = generalLock.operateRecords.map((row) => ({
        ...row,
        data: addIdentityId(row.data),
      }));
      generalLock.addRecord(recordTypes.BUILDING_KEY_ASSIGNED, {
        ...key,
        userName: decodeName(user.name),
      });
      generalLock.sendPush(JPushType.JPUSH_LOCK_RECORD);
    },
  };
}

const recordedFeatures = ['m_lock', 'm_arm', 'm_child', 'm_care'] as const;

export function switchFeatures(
  generalLock: GeneralLock,
  { u_time, ...requested }: LockParams,
): Task {
  return {
    apply() {
      const { lock: before } = generalLock.params;
      generalLock.params.lock = {
        ...before,
        ...requested,
        u_time: generalLock.lock.world.clock.now(),
      };
      for (const type of recordedFeatures) {
        const val = requested[type];
        if (val === undefined || val === before[type]) {
          continue;
        }
        // An app requested the change (`initiatorType` 1), and the lock reports it (`submitType` 0).
        generalLock.addRecord(recordTypes.FEATURE_SWITCHED, {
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
