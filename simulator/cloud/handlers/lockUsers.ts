import { orselLockCalls } from '@orsel/cloud/api/orselLockCalls';
import { md5Hex } from '@orsel/foundation/utils/md5Hex';
import type { Lock } from '../../devices/lock/Lock';
import { decrypt } from '../../keys/cipher';
import { lockKey } from '../../keys/lockKeys';
import { ServiceError } from '../../ServiceError';
import { handleCalls } from '../CallHandlers';
import type { CloudRequest } from '../CloudRequest';
import { cancelAccessChange, queueAccessChange } from '../locks/accessChanges';
import {
  requireLock,
  requireLockKey,
  requireUserByName,
  userDetail,
  userProfileOf,
  userRow,
} from '../locks/lockUsers';
import { parseLockMessage, verifyPhoneSignature } from '../phoneSignature';

type SubjectKind = 'keyId' | 'user';

function submitAccessChange(
  request: CloudRequest<unknown>,
  bytes: Uint8Array,
  kind: SubjectKind,
  enable: boolean,
): void {
  const content = parseLockMessage(bytes, 'password', 'lockId', kind, 'handler');
  const lock = requireLock(request, String(content.lockId));
  if (content.password !== md5Hex(lock.adminPassword ?? '')) {
    throw new ServiceError('ERROR_HTTP_SEND_NOTIFY', '门锁管理密码错误');
  }
  const subject = requireSubject(lock, kind, String(content[kind]));
  queueAccessChange(lock, { subject, enable, operatorId: request.account.userId });
}

const requireSubject = (lock: Lock, kind: SubjectKind, idOrName: string) =>
  kind === 'keyId' ? requireLockKey(lock, idOrName) : requireUserByName(lock, idOrName);

/** For older locks. The message is signed, but not encrypted. */
const handleSigned =
  (kind: SubjectKind, enable: boolean) =>
  (request: CloudRequest<{ data: string; sign: string }>) => {
    const bytes = Buffer.from(request.fields.data, 'base64');
    // `handler` is the ID of the phone's certificate.
    const { handler } = parseLockMessage(bytes, 'password', 'lockId', kind, 'handler');
    verifyPhoneSignature(request, String(handler), bytes, request.fields.sign);
    submitAccessChange(request, bytes, kind, enable);
  };

/** For newer locks. A real cloud can't decrypt the message, and only forwards it to the lock. */
const handleEncrypted =
  (kind: SubjectKind, enable: boolean) =>
  (request: CloudRequest<{ data: string; lockSn: string }>) => {
    const { data, lockSn } = request.fields;
    submitAccessChange(request, decrypt(data, lockKey(request.world, lockSn)), kind, enable);
  };

export const lockUsers = handleCalls(orselLockCalls, {
  GET_USER_LIST(request) {
    const lock = requireLock(request, request.fields.lockSn);
    return lock.users.map((user) => userRow(lock, user, request.account));
  },

  GET_USER_DETAIL(request) {
    const { lockId, name } = request.fields;
    const lock = requireLock(request, lockId);
    return userDetail(lock, requireUserByName(lock, name));
  },

  SET_LOCK_USER_DISPLAY_NAME(request) {
    const { lockSn, lockUserName, displayName } = request.fields;
    const lock = requireLock(request, lockSn);
    userProfileOf(lock, requireUserByName(lock, lockUserName)).displayName = displayName;
  },

  UPDATE_LOCK_USER_AVATAR(request) {
    const { lockSn, lockUserName, avatarUrl } = request.fields;
    const lock = requireLock(request, lockSn);
    userProfileOf(lock, requireUserByName(lock, lockUserName)).portrait = avatarUrl;
  },

  ENABLE_KEY: handleSigned('keyId', true),
  DISABLE_KEY: handleSigned('keyId', false),
  ENABLE_LOCK_USER: handleSigned('user', true),
  DISABLE_LOCK_USER: handleSigned('user', false),
  ENABLE_KEY_J2R: handleEncrypted('keyId', true),
  DISABLE_KEY_J2R: handleEncrypted('keyId', false),
  ENABLE_LOCK_USER_J2R: handleEncrypted('user', true),
  DISABLE_LOCK_USER_J2R: handleEncrypted('user', false),

  UNDO_REMOTE_KEY_HANDLE(request) {
    const lock = requireLock(request, request.fields.lockSn);
    cancelAccessChange(lock, requireLockKey(lock, request.fields.keySn));
  },

  UNDO_REMOTE_LOCK_USER_HANDLE(request) {
    const lock = requireLock(request, request.fields.lockSn);
    cancelAccessChange(lock, requireUserByName(lock, request.fields.userName));
  },
});
