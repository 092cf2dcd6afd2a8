import { orselLockCalls } from '@orsel/cloud/api/orselLockCalls';
import { md5Hex } from '@orsel/foundation/utils/md5Hex';
import type { Lock } from '../../devices/lock/Lock';
import { decrypt } from '../../keys/cipher';
import { lockKey } from '../../keys/lockKeys';
import { Refusal } from '../../ServiceError';
import { answers } from '../CallHandlers';
import type { CloudRequest } from '../CloudRequest';
import { order, takeBack } from '../locks/accessChanges';
import { keyOf, lockOf, profileOf, userDetail, userNamed, userRow } from '../locks/people';
import { checkPhoneSign, readForLock } from '../phoneSignature';

type Subject = 'keyId' | 'user';

/** An order for a lock, whose management password it must hold. */
function place(
  request: CloudRequest<unknown>,
  bytes: Uint8Array,
  kind: Subject,
  enable: boolean,
): Readonly<Record<'handler', unknown>> {
  const content = readForLock(bytes, 'password', 'lockId', kind, 'handler');
  const lock = lockOf(request, String(content.lockId));
  if (content.password !== md5Hex(lock.adminPassword ?? '')) {
    throw new Refusal('ERROR_HTTP_SEND_NOTIFY', '门锁管理密码错误');
  }
  const subject = subjectOf(lock, kind, String(content[kind]));
  order(lock, { subject, enable, operatorId: request.account.userId });
  return content;
}

const subjectOf = (lock: Lock, kind: Subject, name: string) =>
  kind === 'keyId' ? keyOf(lock, name) : userNamed(lock, name);

/** The older locks: the phone signs what everybody may read. */
const signed =
  (kind: Subject, enable: boolean) => (request: CloudRequest<{ data: string; sign: string }>) => {
    const bytes = Buffer.from(request.fields.data, 'base64');
    const { handler } = readForLock(bytes, 'password', 'lockId', kind, 'handler');
    checkPhoneSign(request, String(handler), bytes, request.fields.sign);
    place(request, bytes, kind, enable);
  };

/** The newer ones: only the lock can read it. Here the cloud looks over its shoulder. */
const enciphered =
  (kind: Subject, enable: boolean) => (request: CloudRequest<{ data: string; lockSn: string }>) => {
    const { data, lockSn } = request.fields;
    place(request, decrypt(data, lockKey(request.world, lockSn)), kind, enable);
  };

export const lockUsers = answers(orselLockCalls, {
  GET_USER_LIST(request) {
    const lock = lockOf(request, request.fields.lockSn);
    return lock.users.map((user) => userRow(lock, user, request.account));
  },

  GET_USER_DETAIL(request) {
    const { lockId, name } = request.fields;
    const lock = lockOf(request, lockId);
    return userDetail(lock, userNamed(lock, name));
  },

  SET_LOCK_USER_DISPLAY_NAME(request) {
    const { lockSn, lockUserName, displayName } = request.fields;
    const lock = lockOf(request, lockSn);
    profileOf(lock, userNamed(lock, lockUserName)).displayName = displayName;
  },

  UPDATE_LOCK_USER_AVATAR(request) {
    const { lockSn, lockUserName, avatarUrl } = request.fields;
    const lock = lockOf(request, lockSn);
    profileOf(lock, userNamed(lock, lockUserName)).portrait = avatarUrl;
  },

  ENABLE_KEY: signed('keyId', true),
  DISABLE_KEY: signed('keyId', false),
  ENABLE_LOCK_USER: signed('user', true),
  DISABLE_LOCK_USER: signed('user', false),
  ENABLE_KEY_J2R: enciphered('keyId', true),
  DISABLE_KEY_J2R: enciphered('keyId', false),
  ENABLE_LOCK_USER_J2R: enciphered('user', true),
  DISABLE_LOCK_USER_J2R: enciphered('user', false),

  UNDO_REMOTE_KEY_HANDLE(request) {
    const lock = lockOf(request, request.fields.lockSn);
    takeBack(lock, keyOf(lock, request.fields.keySn));
  },

  UNDO_REMOTE_LOCK_USER_HANDLE(request) {
    const lock = lockOf(request, request.fields.lockSn);
    takeBack(lock, userNamed(lock, request.fields.userName));
  },
});
