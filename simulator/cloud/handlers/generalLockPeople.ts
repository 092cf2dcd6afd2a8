import { TextDecoder } from 'node:util';
import { generalLockCalls } from '@orsel/cloud/api/generalLockCalls';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { readMessage } from '../../devices/general/decryptLockMessage';
import type { GeneralLock, Task } from '../../devices/general/GeneralLock';
import * as tasks from '../../devices/general/tasks';
import { encrypt } from '../../keys/cipher';
import { Refusal } from '../../ServiceError';
import { accounts } from '../accounts/Accounts';
import { answers } from '../CallHandlers';
import type { CloudRequest } from '../CloudRequest';
import { keyOf, userNamed } from '../locks/people';
import { generalLockOf } from '../locks/requireGeneralLock';
import { checkUserSign } from '../userSignature';

const { GENERAL_LOCK_MOP: mop } = remoteOperations;

export interface SignedOperation {
  readonly deviceId: string;
  readonly lockSn: string;
  readonly moc: number | string;
  readonly mop: number;
  readonly sign: string;
}

type Text = string | number;

/** Files the task that a signed operation asks for. `texts`: what the user signs after its head. */
export function file<Fields extends SignedOperation>(
  request: CloudRequest<Fields>,
  kinds: readonly number[],
  texts: readonly Text[],
  taskFor: (home: GeneralLock) => Task,
) {
  const { deviceId, lockSn, moc, mop: kind, sign } = request.fields;
  const home = generalLockOf(request, deviceId);
  if (!kinds.includes(kind) || lockSn !== home.lock.serial) {
    throw new Refusal('ERROR_SYSTEM_ERROR', `Operation ${kind} of ${lockSn} is none of these`);
  }
  checkUserSign(request, sign, [deviceId, lockSn, moc, kind, ...texts], 'GBK');
  home.once(moc, sign, () => home.file(taskFor(home)));
}

const hex = (bytes: Uint8Array) => Buffer.from(bytes).toString('hex');
const nameIn = (field: string) => new TextDecoder('gbk').decode(Buffer.from(field, 'hex'));

/** Passwords come in the cipher that the lock reads, and `v` has to say so. */
function readPasswords(home: GeneralLock, cipher: string, v: number | undefined): Buffer {
  const dual = home.has('RemoteDualPwd');
  if (dual !== (v === 2)) {
    throw new Refusal('ERROR_SYSTEM_ERROR', 'The version is not the lock’s');
  }
  return readMessage(home.lock, cipher, dual);
}

type UserOrKeyOperation = SignedOperation & { readonly toId: string; readonly keyCpt: string };

function suspendOrResume(request: CloudRequest<UserOrKeyOperation>) {
  const { mop: kind, toId, keyCpt } = request.fields;
  const { RemoteDisableUser, RemoteEnableUser, RemoteDisableKey, RemoteEnableKey } = mop;
  const ofUsers: readonly number[] = [RemoteDisableUser, RemoteEnableUser];
  const kinds = [...ofUsers, RemoteDisableKey, RemoteEnableKey];
  file(request, kinds, [request.account.userId, toId, keyCpt], (home) => {
    const { lock, people } = home;
    const subject = ofUsers.includes(kind) ? userNamed(lock, nameIn(toId)) : keyOf(lock, toId);
    const proof = keyCpt && hex(readMessage(lock, keyCpt, false));
    const authority = { by: people.phoneOf(request.account), proof };
    return tasks.suspendOrResume(home, kind, authority, subject);
  });
}

/** Users of General locks, their phones and passwords. */
export const generalLockPeople = answers(generalLockCalls, {
  GENERAL_LOCK_GET_AUTH_DETAIL(request) {
    const { account, fields } = request;
    const { people } = generalLockOf(request, fields.deviceId);
    const { user, secret, sealed } = people.phoneOf(account);
    const message = Buffer.concat([Buffer.of(1), secret]);
    return {
      isPasswordEnabled: people.passwordOf(user) !== undefined,
      aesCiphertext: sealed ?? encrypt(message, account.userKey?.publicKey ?? ''),
      localUid: String(user.id),
      rp: 1,
    };
  },

  GENERAL_LOCK_GET_USER_REMOTE_SETTING_STATE(request) {
    const { deviceId, optType } = request.fields;
    return generalLockOf(request, deviceId).tasks.flatMap(({ shown }) =>
      shown && (optType === undefined || shown.optType === optType) ? [shown] : [],
    );
  },

  GENERAL_LOCK_GET_DEVICE_MOC: (request) => generalLockOf(request, request.fields.deviceId).counter,

  GENERAL_LOCK_REMOTE_ADD_USER_PHONE_NUMBER(request) {
    const { world, account, fields } = request;
    const { rp, toUid, toUidPubkey, toNickname, toLocalUid, userPwdCiphertext, v } = fields;
    const { countryCode, phoneNumber, aesCiphertext } = fields;
    const target = [toUid, toUidPubkey, toNickname, toLocalUid];
    const texts = [rp, account.userId, ...target, userPwdCiphertext, countryCode, phoneNumber];
    file(request, [mop.RemoteAddPhoneNumber], texts, (home) => {
      const added = accounts(world).find(countryCode, phoneNumber);
      if (added?.userId !== Number(toUid) || added.userKey?.publicKey !== toUidPubkey) {
        throw new Refusal('ERROR_SYSTEM_ERROR', 'The key is not that of the phone number');
      }
      const message = readPasswords(home, userPwdCiphertext, v);
      const authority = { by: home.people.phoneOf(account), proof: hex(message.subarray(20)) };
      return tasks.addPhone(home, authority, {
        account: added,
        name: nameIn(toNickname),
        user: toLocalUid === '' ? undefined : home.people.userWithId(toLocalUid),
        secret: message.subarray(0, 20),
        sealed: aesCiphertext,
      });
    });
  },

  GENERAL_LOCK_REMOTE_DELETE_USER_PHONE_NUMBER(request) {
    const { delUid, userPwdHashCpt, v } = request.fields;
    const texts = [request.account.userId, delUid, userPwdHashCpt];
    file(request, [mop.RemoteDeletePhoneNumber], texts, (home) => {
      const phone = home.people.find(delUid);
      if (!phone) {
        throw new Refusal('ERROR_SYSTEM_ERROR', `The lock has no phone of ${delUid}`);
      }
      const proof = userPwdHashCpt && hex(readPasswords(home, userPwdHashCpt, v));
      return tasks.removePhone(home, phone, { by: home.people.phoneOf(request.account), proof });
    });
  },

  GENERAL_LOCK_REMOTE_DELETE_USER_PHONE_NUMBER_NOT_PWD(request) {
    const { account, fields } = request;
    const kinds = [mop.RemoteDeletePhoneNumberNotPwd];
    file(request, kinds, [account.userId, fields.delUid], (home) => {
      if (Number(fields.delUid) !== account.userId) {
        throw new Refusal('ERROR_HTTP_USER_NOT_AUTH');
      }
      return tasks.removePhone(home, home.people.phoneOf(account));
    });
  },

  GENERAL_LOCK_REMOTE_OPERATE_USER_PASSWORD(request) {
    const { account, fields } = request;
    const { mop: kind, keyCpt, v } = fields;
    const kinds = [mop.RemoteAddPassword, mop.RemoteChangePassword, mop.RemoteDeletePassword];
    file(request, kinds, [account.userId, keyCpt], (home) => {
      const message = readPasswords(home, keyCpt, v);
      if (message[0] !== kind) {
        throw new Refusal('ERROR_SYSTEM_ERROR', 'Another operation inside');
      }
      const passwords = hex(message.subarray(1)).match(/.{32}/g) ?? [];
      const proof = kind === mop.RemoteAddPassword ? '' : (passwords.shift() ?? '');
      const authority = { by: home.people.phoneOf(account), proof };
      return tasks.changePassword(home, kind, authority, passwords[0]);
    });
  },

  GENERAL_LOCK_REMOTE_OPT_USER_OR_KEY: suspendOrResume,
  GENERAL_LOCK_REMOTE_OPT_USER_OR_KEY_TODO_NOTI: suspendOrResume,

  GENERAL_LOCK_UPDATE_LOCK_LOCAL_USER_NAME(request) {
    const { deviceId, uid, nickname, sign } = request.fields;
    const home = generalLockOf(request, deviceId);
    checkUserSign(request, sign, [deviceId, uid, nickname], 'GBK');
    home.file(tasks.rename(home, home.people.userWithId(uid), Buffer.from(nickname, 'hex')));
  },

  GET_USER_UNLOCK_PERIOD(request) {
    const { deviceId, userId } = request.fields;
    return generalLockOf(request, deviceId).unlockPeriods.get(Number(userId));
  },
});
