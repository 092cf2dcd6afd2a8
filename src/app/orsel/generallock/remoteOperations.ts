import { GENERAL_LOCK_API } from '@orsel/cloud/api/GENERAL_LOCK_API';
import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import type { PhoneNumber } from '@orsel/cloud/keys/keyService';
import { QEVManager } from '@orsel/cloud/keys/QEVManager';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { ignoreAlreadyDone, verifyOnFailure } from '@orsel/foundation/results/verifyOnFailure';
import { arrayBufferToBase64, base64ToArrayBuffer } from '@orsel/foundation/utils/base64';
import { charsetUtil } from '@orsel/foundation/utils/charsetUtil';
import { hexUtils } from '@orsel/foundation/utils/hexUtils';
import { ensureUserKey } from '@orsel/lockfamilies/ensureUserKey';
import { deleteLock } from '@orsel/lockfamilies/tolvin/locks';
import type { ListedUser } from '@orsel/lockfamilies/tolvin/users';
import { fetchUsersAndPendingChanges } from './lockUsers';
import {
  isPasswordChangePending,
  isPhoneDeleted,
  isPhoneOnLock,
  isPhonePending,
} from './operationChecks';
import { requireKeepAlive } from './shared/keepAlive';
import {
  encryptForLock,
  MESSAGE_VERSION,
  passwordDigest,
  versionedPasswordDigest,
} from './shared/lockKeys';
import { type SignedInUser, signedInUser } from './shared/signedInUser';

// The cloud stores these commands as tasks, which the lock executes later. Don't reorder the fields of a
// command: the signature depends on the order.
// In field names, "Cpt" means ciphertext.

const { GENERAL_LOCK_MOP: commandCodes, GENERAL_LOCK_USER_REMOTE_SETTING_TYPE: settingType } =
  remoteOperations;

/** The cloud requires this fixed value in the field `rp` when a phone is added. */
const REMOTE_PHONE_RP = 15;

/** Locks with this feature expect passwords to be encrypted with SM2. */
const requiresSM2 = (card: CardDeviceInfoModel) => card.supportRemoteDualPwd;
const encryptionVersion = (card: CardDeviceInfoModel) => (requiresSM2(card) ? { v: 2 } : {});

const nameField = (name: string) => hexUtils.bytes2HexString(charsetUtil.UTF16StrToGBKArray(name));

/** `mop` is the command code, `moc` a counter by which the cloud detects duplicates. */
async function createCommandHead(
  card: CardDeviceInfoModel,
  commandCode: number,
  { session }: SignedInUser,
) {
  const { deviceId, lockSn } = card;
  const { data: moc } = await GENERAL_LOCK_API.GENERAL_LOCK_GET_DEVICE_MOC({ deviceId }, session);
  return { deviceId, lockSn, moc, mop: commandCode };
}

interface NewPhone extends PhoneNumber {
  readonly nickname: string;
  /** The signed-in user's password on the lock. Empty if none is needed. */
  readonly password: string;
  /** ID of the lock user to whom the phone number is added. Empty for a new user. */
  readonly toLocalUid: number | string;
}

export async function addPhoneNumber(card: CardDeviceInfoModel, phone: NewPhone): Promise<void> {
  if (card.shareUserNeedDeviceKeepAlive) {
    await requireKeepAlive(card);
  }
  const before = await fetchUsersAndPendingChanges(card);
  if (isPhoneOnLock(before.users, phone)) {
    return;
  }
  const wasPending = isPhonePending(before.pendingChanges, phone);
  await verifyOnFailure<unknown>(requestPhoneAddition(card, phone), async () => {
    const { users, pendingChanges } = await fetchUsersAndPendingChanges(card);
    // A task that was already pending doesn't count: it may contain another name or password.
    return isPhoneOnLock(users, phone) || (!wasPending && isPhonePending(pendingChanges, phone));
  });
}

async function requestPhoneAddition(card: CardDeviceInfoModel, phone: NewPhone) {
  const user = signedInUser();
  const { phoneNumber, countryCode, password, toLocalUid } = phone;
  const { uid: toUid, userPubKey: toUidPubkey } = await ensureUserKey({ phoneNumber, countryCode });
  // A secret for the lock and the new phone, encrypted separately for each of them.
  const secret = base64ToArrayBuffer(await new SystemManager().generateRandomKey(20));
  const message = [MESSAGE_VERSION, ...secret];
  const aesCiphertext = await new QEVManager().encryptDataWithPublicKey(
    toUidPubkey,
    arrayBufferToBase64(message),
  );
  const userPwdCiphertext = await encryptForLock(
    card,
    password ? [...message, ...passwordDigest(password)] : message,
    requiresSM2(card),
  );
  const toNickname = nameField(phone.nickname);
  const head = {
    ...(await createCommandHead(card, commandCodes.RemoteAddPhoneNumber, user)),
    rp: REMOTE_PHONE_RP,
  };
  const target = { toUid, toUidPubkey, toNickname, toLocalUid };
  const sign = await user.sign(
    'GBK',
    ...Object.values(head),
    user.userId,
    ...Object.values(target),
    userPwdCiphertext,
    countryCode,
    phoneNumber,
  );
  return GENERAL_LOCK_API.GENERAL_LOCK_REMOTE_ADD_USER_PHONE_NUMBER(
    {
      ...head,
      ...target,
      aesCiphertext,
      userPwdCiphertext,
      countryCode,
      phoneNumber,
      sign,
      ...encryptionVersion(card),
    },
    user.session,
  );
}

export async function deletePhoneNumber(
  card: CardDeviceInfoModel,
  { userId: delUid }: Pick<ListedUser, 'userId'>,
  password: string,
) {
  if (!delUid) {
    throw new Error('The lock user has no phone');
  }
  const user = signedInUser();
  if (card.shareUserNeedDeviceKeepAlive) {
    await requireKeepAlive(card);
  }
  const userPwdHashCpt = await encryptPasswordDigest(card, password, requiresSM2(card));
  // If the state is unavailable, a failed request simply counts as failed.
  const wasRequested = await isPhoneDeleted(card, delUid, { includePending: true }).catch(
    () => true,
  );
  const head = await createCommandHead(card, commandCodes.RemoteDeletePhoneNumber, user);
  const signed = [...Object.values(head), user.userId, delUid, userPwdHashCpt];
  const sign = await user.sign('UTF-8', ...signed);
  return verifyOnFailure<unknown>(
    GENERAL_LOCK_API.GENERAL_LOCK_REMOTE_DELETE_USER_PHONE_NUMBER(
      { ...head, delUid, sign, userPwdHashCpt, ...encryptionVersion(card) },
      user.session,
    ),
    // A deletion that was already pending doesn't count: it may have another password.
    () => isPhoneDeleted(card, delUid, { includePending: !wasRequested }),
  );
}

const encryptPasswordDigest = async (
  card: CardDeviceInfoModel,
  password: string,
  useSM2: boolean,
) => password && encryptForLock(card, versionedPasswordDigest(password), useSM2);

/** Command code and required passwords (in this order) for each kind of change. */
const passwordChanges: Readonly<
  Record<number, { commandCode: number; requires: readonly ('current' | 'next')[] } | undefined>
> = {
  [settingType.AddPasswordToOriginalUser]: {
    commandCode: commandCodes.RemoteAddPassword,
    requires: ['next'],
  },
  [settingType.ChangePasswordFromOriginalUser]: {
    commandCode: commandCodes.RemoteChangePassword,
    requires: ['current', 'next'],
  },
  [settingType.DeletePasswordFromOriginalUser]: {
    commandCode: commandCodes.RemoteDeletePassword,
    requires: ['current'],
  },
};

/** Adds, changes or deletes the signed-in user's password on the lock. */
export async function changePassword(
  card: CardDeviceInfoModel,
  kind: number,
  passwords: { readonly current: string; readonly next: string },
) {
  const change = passwordChanges[kind];
  if (!change) {
    throw new Error(`Unknown password change ${kind}`);
  }
  const user = signedInUser();
  if (card.updateUserPasswordNeedDeviceKeepAlive) {
    await requireKeepAlive(card);
  }
  const digests = change.requires.flatMap((which) => [...passwordDigest(passwords[which])]);
  const message = [MESSAGE_VERSION, change.commandCode, ...digests];
  const keyCpt = await encryptForLock(card, message, requiresSM2(card));
  const wasPending = await isPasswordChangePending(card, kind).catch(() => true);
  const head = await createCommandHead(card, change.commandCode, user);
  const sign = await user.sign('UTF-8', ...Object.values(head), user.userId, keyCpt);
  return verifyOnFailure<unknown>(
    GENERAL_LOCK_API.GENERAL_LOCK_REMOTE_OPERATE_USER_PASSWORD(
      { ...head, keyCpt, sign, ...encryptionVersion(card) },
      user.session,
    ),
    // A change that was already pending doesn't count: it may have another password.
    async () => !wasPending && isPasswordChangePending(card, kind),
  );
}

/** `toId`: the name of a lock user, or the serial number of a key. */
async function suspendOrResume(
  card: CardDeviceInfoModel,
  commandCode: number,
  password: string,
  toId: string,
) {
  const user = signedInUser();
  // Unlike the other commands, these never use SM2.
  const keyCpt = await encryptPasswordDigest(card, password, false);
  const head = await createCommandHead(card, commandCode, user);
  const sign = await user.sign('GBK', ...Object.values(head), user.userId, toId, keyCpt);
  const {
    GENERAL_LOCK_REMOTE_OPT_USER_OR_KEY: sendV1,
    GENERAL_LOCK_REMOTE_OPT_USER_OR_KEY_TODO_NOTI: sendV2,
  } = GENERAL_LOCK_API;
  const { isPRW7Solution: hasPRW7Hardware } = card;
  const send = hasPRW7Hardware ? sendV2 : sendV1;
  await send({ ...head, toId, keyCpt, sign }, user.session);
  return { operatorId: user.userId };
}

export const disableLockUser = (card: CardDeviceInfoModel, password: string, name: string) =>
  suspendOrResume(card, commandCodes.RemoteDisableUser, password, nameField(name));

export const enableLockUser = (card: CardDeviceInfoModel, password: string, name: string) =>
  suspendOrResume(card, commandCodes.RemoteEnableUser, password, nameField(name));

export const disableKey = (card: CardDeviceInfoModel, password: string, keySn: string) =>
  suspendOrResume(card, commandCodes.RemoteDisableKey, password, keySn);

export const enableKey = (card: CardDeviceInfoModel, password: string, keySn: string) =>
  suspendOrResume(card, commandCodes.RemoteEnableKey, password, keySn);

/** `uid`: the user's ID on the lock. */
export async function renameLockUser(
  card: CardDeviceInfoModel,
  uid: number | string,
  name: string,
): Promise<unknown> {
  const user = signedInUser();
  await requireKeepAlive(card, { failureTypeIfOff: DomainType.LOCK_NOT_OPEN_KEEPALIVE });
  const { deviceId } = card;
  const nickname = nameField(name);
  const sign = await user.sign('GBK', deviceId, uid, nickname);
  const { data } = await GENERAL_LOCK_API.GENERAL_LOCK_UPDATE_LOCK_LOCAL_USER_NAME(
    { deviceId, uid, nickname, sign },
    user.session,
  );
  return data;
}

export interface LockSetting {
  /** Identifies the setting, like `OptType` in the lock's profile. */
  readonly optType: number;
  /** The new value. */
  readonly setVal: string;
}

export async function setLockParams(
  card: CardDeviceInfoModel,
  params: LockSetting,
): Promise<LockSetting> {
  const user = signedInUser();
  const head = await createCommandHead(card, commandCodes.RemoteSetting, user);
  const { optType, setVal } = params;
  const sign = await user.sign('GBK', ...Object.values(head), user.userId, optType, setVal);
  await GENERAL_LOCK_API.GENERAL_LOCK_REMOTE_SET_PARAMS({ ...head, params, sign }, user.session);
  return params;
}

/**
 * Makes the lock delete the user's phone, then removes the lock from the account. Returns the lock's serial
 * number.
 */
export async function removeGeneralLock(card: CardDeviceInfoModel): Promise<string> {
  const user = signedInUser();
  await verifyOnFailure<unknown>(
    // This error means that the lock has already deleted the phone.
    ignoreAlreadyDone(requestPhoneRemoval(card, user), errorCodes.ERROR_HTTP_USER_NOT_AUTH),
    // The cloud rejects this request if an earlier one is still pending. The lock will delete the phone
    // anyway.
    () => isPhoneDeleted(card, user.userId, { includePending: true }),
  );
  return deleteLock(card);
}

async function requestPhoneRemoval(card: CardDeviceInfoModel, user: SignedInUser) {
  const { userId: delUid } = user;
  const head = await createCommandHead(card, commandCodes.RemoteDeletePhoneNumberNotPwd, user);
  const sign = await user.sign('UTF-8', ...Object.values(head), user.userId, delUid);
  await GENERAL_LOCK_API.GENERAL_LOCK_REMOTE_DELETE_USER_PHONE_NUMBER_NOT_PWD(
    { ...head, delUid, sign },
    user.session,
  );
}
