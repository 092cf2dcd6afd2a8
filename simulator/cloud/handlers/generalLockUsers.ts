import { TextDecoder } from 'node:util';
import { generalLockCalls } from '@orsel/cloud/api/generalLockCalls';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { decryptLockMessage } from '../../devices/general/decryptLockMessage';
import type { GeneralLock, Task } from '../../devices/general/GeneralLock';
import * as tasks from '../../devices/general/tasks';
import { encrypt } from '../../keys/cipher';
import { ServiceError } from '../../ServiceError';
import { accounts } from '../accounts/Accounts';
import { handleCalls } from '../CallHandlers';
import type { CloudRequest } from '../CloudRequest';
import { requireLockKey, requireUserByName } from '../locks/lockUsers';
import { requireGeneralLock } from '../locks/requireGeneralLock';
import { verifyUserSignature } from '../userSignature';

const { GENERAL_LOCK_MOP: operationTypes } = remoteOperations;

export interface SignedOperation {
  readonly deviceId: string;
  readonly lockSn: string;
  /** The lock's operation counter. */
  readonly moc: number | string;
  /** The kind of operation, a `GENERAL_LOCK_MOP`. */
  readonly mop: number;
  readonly sign: string;
}

type SignedValue = string | number;

/** Verifies a signed operation and queues its task for the lock. */
export function queueSignedTask<Fields extends SignedOperation>(
  request: CloudRequest<Fields>,
  allowedOperations: readonly number[],
  values: readonly SignedValue[],
  createTask: (generalLock: GeneralLock) => Task,
) {
  const { deviceId, lockSn, moc, mop: operation, sign } = request.fields;
  const generalLock = requireGeneralLock(request, deviceId);
  if (!allowedOperations.includes(operation) || lockSn !== generalLock.lock.serial) {
    throw new ServiceError('ERROR_SYSTEM_ERROR', `Unknown operation ${operation} of ${lockSn}`);
  }
  verifyUserSignature(request, sign, [deviceId, lockSn, moc, operation, ...values], 'GBK');
  generalLock.runOnce(moc, sign, () => generalLock.queueTask(createTask(generalLock)));
}

const toHex = (bytes: Uint8Array) => Buffer.from(bytes).toString('hex');
const decodeHexName = (field: string) => new TextDecoder('gbk').decode(Buffer.from(field, 'hex'));

/** `v`: 2 if the message is encrypted with SM2, which locks with the feature `RemoteDualPwd` require. */
function decryptPasswordMessage(
  generalLock: GeneralLock,
  cipher: string,
  v: number | undefined,
): Buffer {
  const usesSm2 = generalLock.hasFeature('RemoteDualPwd');
  if (usesSm2 !== (v === 2)) {
    throw new ServiceError('ERROR_SYSTEM_ERROR', "The version doesn't match the lock");
  }
  return decryptLockMessage(generalLock.lock, cipher, usesSm2);
}

/**
 * `toId`: the name of a user in hexadecimal, or the ID of a key. `keyCpt`: the encrypted password of the user
 * who requests the change.
 */
type UserOrKeyOperation = SignedOperation & { readonly toId: string; readonly keyCpt: string };

function enableOrDisable(request: CloudRequest<UserOrKeyOperation>) {
  const { mop: operation, toId, keyCpt } = request.fields;
  const { RemoteDisableUser, RemoteEnableUser, RemoteDisableKey, RemoteEnableKey } = operationTypes;
  const userOperations: readonly number[] = [RemoteDisableUser, RemoteEnableUser];
  const operations = [...userOperations, RemoteDisableKey, RemoteEnableKey];
  queueSignedTask(request, operations, [request.account.userId, toId, keyCpt], (generalLock) => {
    const { lock, people } = generalLock;
    const subject = userOperations.includes(operation)
      ? requireUserByName(lock, decodeHexName(toId))
      : requireLockKey(lock, toId);
    // These operations never use SM2, even if the lock supports it.
    const passwordHash = keyCpt && toHex(decryptLockMessage(lock, keyCpt, false));
    const credentials = { by: people.findOrAddPhone(request.account), passwordHash };
    return tasks.enableOrDisable(generalLock, operation, credentials, subject);
  });
}

export const generalLockUsers = handleCalls(generalLockCalls, {
  GENERAL_LOCK_GET_AUTH_DETAIL(request) {
    const { account, fields } = request;
    const { people } = requireGeneralLock(request, fields.deviceId);
    const { user, secret, encryptedSecret } = people.findOrAddPhone(account);
    // The first byte is the version.
    const message = Buffer.concat([Buffer.of(1), secret]);
    return {
      isPasswordEnabled: people.getPasswordHash(user) !== undefined,
      aesCiphertext: encryptedSecret ?? encrypt(message, account.userKey?.publicKey ?? ''),
      localUid: String(user.id),
      rp: 1, // not used by the app
    };
  },

  GENERAL_LOCK_GET_USER_REMOTE_SETTING_STATE(request) {
    const { deviceId, optType } = request.fields;
    return requireGeneralLock(request, deviceId).tasks.flatMap(({ pendingUserChange }) =>
      pendingUserChange && (optType === undefined || pendingUserChange.optType === optType)
        ? [pendingUserChange]
        : [],
    );
  },

  GENERAL_LOCK_GET_DEVICE_MOC: (request) =>
    requireGeneralLock(request, request.fields.deviceId).counter,

  GENERAL_LOCK_REMOTE_ADD_USER_PHONE_NUMBER(request) {
    const { world, account, fields } = request;
    const { rp, toUid, toUidPubkey, toNickname, toLocalUid, userPwdCiphertext, v } = fields;
    const { countryCode, phoneNumber, aesCiphertext } = fields;
    const target = [toUid, toUidPubkey, toNickname, toLocalUid];
    const values = [rp, account.userId, ...target, userPwdCiphertext, countryCode, phoneNumber];
    queueSignedTask(request, [operationTypes.RemoteAddPhoneNumber], values, (generalLock) => {
      const added = accounts(world).find(countryCode, phoneNumber);
      if (added?.userId !== Number(toUid) || added.userKey?.publicKey !== toUidPubkey) {
        throw new ServiceError('ERROR_SYSTEM_ERROR', "The key doesn't belong to the phone number");
      }
      // 20 bytes for the secret of the new phone, then the hash of the requesting user's password.
      const message = decryptPasswordMessage(generalLock, userPwdCiphertext, v);
      const credentials = {
        by: generalLock.people.findOrAddPhone(account),
        passwordHash: toHex(message.subarray(20)),
      };
      return tasks.addPhone(generalLock, credentials, {
        account: added,
        name: decodeHexName(toNickname),
        user: toLocalUid === '' ? undefined : generalLock.people.requireUser(toLocalUid),
        secret: message.subarray(0, 20),
        encryptedSecret: aesCiphertext,
      });
    });
  },

  GENERAL_LOCK_REMOTE_DELETE_USER_PHONE_NUMBER(request) {
    const { delUid, userPwdHashCpt, v } = request.fields;
    const values = [request.account.userId, delUid, userPwdHashCpt];
    queueSignedTask(request, [operationTypes.RemoteDeletePhoneNumber], values, (generalLock) => {
      const phone = generalLock.people.findPhoneByAccountId(delUid);
      if (!phone) {
        throw new ServiceError('ERROR_SYSTEM_ERROR', `The lock knows no phone of user ${delUid}`);
      }
      const passwordHash =
        userPwdHashCpt && toHex(decryptPasswordMessage(generalLock, userPwdHashCpt, v));
      return tasks.removePhone(generalLock, phone, {
        by: generalLock.people.findOrAddPhone(request.account),
        passwordHash,
      });
    });
  },

  GENERAL_LOCK_REMOTE_DELETE_USER_PHONE_NUMBER_NOT_PWD(request) {
    const { account, fields } = request;
    const operations = [operationTypes.RemoteDeletePhoneNumberNotPwd];
    queueSignedTask(request, operations, [account.userId, fields.delUid], (generalLock) => {
      if (Number(fields.delUid) !== account.userId) {
        throw new ServiceError('ERROR_HTTP_USER_NOT_AUTH');
      }
      return tasks.removePhone(generalLock, generalLock.people.findOrAddPhone(account));
    });
  },

  GENERAL_LOCK_REMOTE_OPERATE_USER_PASSWORD(request) {
    const { account, fields } = request;
    const { mop: operation, keyCpt, v } = fields;
    const operations = [
      operationTypes.RemoteAddPassword,
      operationTypes.RemoteChangePassword,
      operationTypes.RemoteDeletePassword,
    ];
    queueSignedTask(request, operations, [account.userId, keyCpt], (generalLock) => {
      const message = decryptPasswordMessage(generalLock, keyCpt, v);
      if (message[0] !== operation) {
        throw new ServiceError(
          'ERROR_SYSTEM_ERROR',
          'The encrypted message contains another operation',
        );
      }
      // The hash of the current password, if there is one, then the hash of the new one, if there is one.
      const hashes = toHex(message.subarray(1)).match(/.{32}/g) ?? [];
      const passwordHash =
        operation === operationTypes.RemoteAddPassword ? '' : (hashes.shift() ?? '');
      const credentials = { by: generalLock.people.findOrAddPhone(account), passwordHash };
      return tasks.changePassword(generalLock, operation, credentials, hashes[0]);
    });
  },

  GENERAL_LOCK_REMOTE_OPT_USER_OR_KEY: enableOrDisable,
  // For locks with the hardware variant PRW7
  GENERAL_LOCK_REMOTE_OPT_USER_OR_KEY_TODO_NOTI: enableOrDisable,

  GENERAL_LOCK_UPDATE_LOCK_LOCAL_USER_NAME(request) {
    const { deviceId, uid, nickname, sign } = request.fields;
    const generalLock = requireGeneralLock(request, deviceId);
    verifyUserSignature(request, sign, [deviceId, uid, nickname], 'GBK');
    generalLock.queueTask(
      tasks.renameUser(
        generalLock,
        generalLock.people.requireUser(uid),
        Buffer.from(nickname, 'hex'),
      ),
    );
  },

  GET_USER_UNLOCK_PERIOD(request) {
    const { deviceId, userId } = request.fields;
    return requireGeneralLock(request, deviceId).unlockPeriods.get(Number(userId));
  },
});
