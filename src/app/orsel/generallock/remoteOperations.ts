import { GENERAL_LOCK_API } from '@orsel/cloud/api/GENERAL_LOCK_API';
import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import type { PhoneNumber } from '@orsel/cloud/keys/keyService';
import { QEVManager } from '@orsel/cloud/keys/QEVManager';
import { isUnanswered } from '@orsel/cloud/rest/unanswered';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { ApiException } from '@orsel/foundation/errors/ApiException';
import { ignoreAlreadyDone, verifyOnFailure } from '@orsel/foundation/results/verifyOnFailure';
import { arrayBufferToBase64, base64ToArrayBuffer } from '@orsel/foundation/utils/base64';
import { charsetUtil } from '@orsel/foundation/utils/charsetUtil';
import { hexUtils } from '@orsel/foundation/utils/hexUtils';
import { ensureUserKey } from '@orsel/lockfamilies/ensureUserKey';
import { deleteLock } from '@orsel/lockfamilies/tolvin/locks';
import type { ListedUser } from '@orsel/lockfamilies/tolvin/users';
import { fetchUsersAndSettings } from './lockUsers';
import { includesPhone, isPasswordChanging, isWithoutPhone } from './operationChecks';
import { requireKeepAlive } from './shared/keepAlive';
import { encryptForLock, MESSAGE_VERSION, passwordDigest, passwordProof } from './shared/lockKeys';
import { type SignedInUser, signedInUser } from './shared/signedInUser';

// The cloud takes each of these as a task, and the lock carries it out later. Both check the signature,
// which covers the fields in the order in which they stand here.

const { GENERAL_LOCK_MOP: mop, GENERAL_LOCK_USER_REMOTE_SETTING_TYPE: setting } = remoteOperations;

/** `rp` of a phone that is added from afar. */
const RP = 15;

/** Has the cloud take passwords in the newer cipher. */
const dualVersion = (card: CardDeviceInfoModel) => (card.supportRemoteDualPwd ? { v: 2 } : {});

/** Names travel to the lock as the hex text of their GBK bytes. */
const nameField = (name: string) => hexUtils.bytes2HexString(charsetUtil.UTF16StrToGBKArray(name));

/** The counter makes each operation a new one; a repeated one is known by it. */
async function operation(card: CardDeviceInfoModel, kind: number, { session }: SignedInUser) {
  const { deviceId, lockSn } = card;
  const { data: moc } = await GENERAL_LOCK_API.GENERAL_LOCK_GET_DEVICE_MOC({ deviceId }, session);
  return { deviceId, lockSn, moc, mop: kind };
}

/** Also where a gateway has given up, behind which the cloud goes on. */
const mayHaveSucceeded = (failure: unknown) =>
  isUnanswered(failure) ||
  (failure instanceof ApiException && [502, 503, 504].includes(Number(failure.code)));

interface NewPhone extends PhoneNumber {
  readonly nickname: string;
  /** That of the signed-in user on the lock, or of its administrator; empty when none is needed. */
  readonly password: string;
  /** The lock user who gets the phone; empty for a new one. */
  readonly toLocalUid: number | string;
}

export async function addPhoneNumber(card: CardDeviceInfoModel, phone: NewPhone): Promise<void> {
  if (card.shareUserNeedDeviceKeepAlive) {
    await requireKeepAlive(card);
  }
  const before = await fetchUsersAndSettings(card);
  if (!includesPhone(before, phone, false)) {
    // A task that was not pending before comes from this order, even if the cloud refuses the repeated request.
    const wasPending = includesPhone(before, phone, true);
    await verifyOnFailure<unknown>(orderPhone(card, phone), async (failure) =>
      includesPhone(
        await fetchUsersAndSettings(card),
        phone,
        !wasPending || mayHaveSucceeded(failure),
      ),
    );
  }
}

async function orderPhone(card: CardDeviceInfoModel, phone: NewPhone) {
  const user = signedInUser();
  const { phoneNumber, countryCode, password, toLocalUid } = phone;
  const { uid: toUid, userPubKey: toUidPubkey } = await ensureUserKey({ phoneNumber, countryCode });
  // The lock and the new phone get the same secret, each under its own key.
  const secret = base64ToArrayBuffer(await new SystemManager().generateRandomKey(20));
  const message = [MESSAGE_VERSION, ...secret];
  const aesCiphertext = await new QEVManager().encryptDataWithPublicKey(
    toUidPubkey,
    arrayBufferToBase64(message),
  );
  const userPwdCiphertext = await encryptForLock(
    card,
    password ? [...message, ...passwordDigest(password)] : message,
    card.supportRemoteDualPwd,
  );
  const toNickname = nameField(phone.nickname);
  const head = { ...(await operation(card, mop.RemoteAddPhoneNumber, user)), rp: RP };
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
      ...dualVersion(card),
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
  const userPwdHashCpt = await encryptPasswordProof(card, password, card.supportRemoteDualPwd);
  const head = await operation(card, mop.RemoteDeletePhoneNumber, user);
  const signed = [...Object.values(head), user.userId, delUid, userPwdHashCpt];
  const sign = await user.sign('UTF-8', ...signed);
  return verifyOnFailure<unknown>(
    GENERAL_LOCK_API.GENERAL_LOCK_REMOTE_DELETE_USER_PHONE_NUMBER(
      { ...head, delUid, sign, userPwdHashCpt, ...dualVersion(card) },
      user.session,
    ),
    (failure) => isWithoutPhone(card, delUid, mayHaveSucceeded(failure)),
  );
}

const encryptPasswordProof = async (card: CardDeviceInfoModel, password: string, dual: boolean) =>
  password && encryptForLock(card, passwordProof(password), dual);

/** By the kind of change: its code, and the passwords that it takes in their order. */
const passwordChanges: Readonly<
  Record<number, { mop: number; takes: readonly ('current' | 'next')[] } | undefined>
> = {
  [setting.AddPasswordToOriginalUser]: { mop: mop.RemoteAddPassword, takes: ['next'] },
  [setting.ChangePasswordFromOriginalUser]: {
    mop: mop.RemoteChangePassword,
    takes: ['current', 'next'],
  },
  [setting.DeletePasswordFromOriginalUser]: { mop: mop.RemoteDeletePassword, takes: ['current'] },
};

/** Changes the signed-in user's own password on the lock. */
export async function changePassword(
  card: CardDeviceInfoModel,
  kind: number,
  passwords: { readonly current: string; readonly next: string },
) {
  const change = passwordChanges[kind];
  if (!change) {
    throw new Error(`${kind} is no change of a password`);
  }
  const user = signedInUser();
  if (card.updateUserPasswordNeedDeviceKeepAlive) {
    await requireKeepAlive(card);
  }
  const digests = change.takes.flatMap((which) => [...passwordDigest(passwords[which])]);
  const message = [MESSAGE_VERSION, change.mop, ...digests];
  const keyCpt = await encryptForLock(card, message, card.supportRemoteDualPwd);
  const head = await operation(card, change.mop, user);
  const sign = await user.sign('UTF-8', ...Object.values(head), user.userId, keyCpt);
  return verifyOnFailure<unknown>(
    GENERAL_LOCK_API.GENERAL_LOCK_REMOTE_OPERATE_USER_PASSWORD(
      { ...head, keyCpt, sign, ...dualVersion(card) },
      user.session,
    ),
    // One that is refused may differ from the one that waits.
    async (failure) => isUnanswered(failure) && isPasswordChanging(card, kind),
  );
}

/** Switches a lock user (by the name on the lock) or one of their keys (by its serial) off or on. */
async function suspendOrResume(
  card: CardDeviceInfoModel,
  kind: number,
  password: string,
  toId: string,
) {
  const user = signedInUser();
  const keyCpt = await encryptPasswordProof(card, password, false);
  const head = await operation(card, kind, user);
  const sign = await user.sign('GBK', ...Object.values(head), user.userId, toId, keyCpt);
  const send = card.isPRW7Solution
    ? GENERAL_LOCK_API.GENERAL_LOCK_REMOTE_OPT_USER_OR_KEY_TODO_NOTI
    : GENERAL_LOCK_API.GENERAL_LOCK_REMOTE_OPT_USER_OR_KEY;
  await send({ ...head, toId, keyCpt, sign }, user.session);
  return { operatorId: user.userId };
}

export const disableLockUser = (card: CardDeviceInfoModel, password: string, name: string) =>
  suspendOrResume(card, mop.RemoteDisableUser, password, nameField(name));

export const enableLockUser = (card: CardDeviceInfoModel, password: string, name: string) =>
  suspendOrResume(card, mop.RemoteEnableUser, password, nameField(name));

export const disableKey = (card: CardDeviceInfoModel, password: string, keySn: string) =>
  suspendOrResume(card, mop.RemoteDisableKey, password, keySn);

export const enableKey = (card: CardDeviceInfoModel, password: string, keySn: string) =>
  suspendOrResume(card, mop.RemoteEnableKey, password, keySn);

/** `uid` is the user's number on the lock. */
export async function renameLockUser(
  card: CardDeviceInfoModel,
  uid: number | string,
  name: string,
): Promise<unknown> {
  const user = signedInUser();
  await requireKeepAlive(card, DomainType.LOCK_NOT_OPEN_KEEPALIVE);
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
  readonly optType: number;
  readonly setVal: string;
}

/** Gives the setting back. */
export async function setLockParams(
  card: CardDeviceInfoModel,
  params: LockSetting,
): Promise<LockSetting> {
  const user = signedInUser();
  const head = await operation(card, mop.RemoteSetting, user);
  const { optType, setVal } = params;
  const sign = await user.sign('GBK', ...Object.values(head), user.userId, optType, setVal);
  await GENERAL_LOCK_API.GENERAL_LOCK_REMOTE_SET_PARAMS({ ...head, params, sign }, user.session);
  return params;
}

/**
 * The user gives up the lock, which then forgets their phone. A lock that has something else to do about its users
 * first can't be asked for that, and stays. Gives the lock's serial.
 */
export async function leaveGeneralLock(card: CardDeviceInfoModel): Promise<string> {
  const user = signedInUser();
  await verifyOnFailure<unknown>(
    ignoreAlreadyDone(requestPhoneRemoval(card, user), errorCodes.ERROR_HTTP_USER_NOT_AUTH),
    // A lock that is offline has not fetched what was asked by an earlier try.
    () => isWithoutPhone(card, user.userId),
  );
  return deleteLock(card);
}

async function requestPhoneRemoval(card: CardDeviceInfoModel, user: SignedInUser) {
  const { userId: delUid } = user;
  const head = await operation(card, mop.RemoteDeletePhoneNumberNotPwd, user);
  const sign = await user.sign('UTF-8', ...Object.values(head), user.userId, delUid);
  await GENERAL_LOCK_API.GENERAL_LOCK_REMOTE_DELETE_USER_PHONE_NUMBER_NOT_PWD(
    { ...head, delUid, sign },
    user.session,
  );
}
