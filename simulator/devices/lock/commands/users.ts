import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { decodeName } from '../fields';
import type { Lock } from '../Lock';
import { LockError } from '../LockError';
import { decryptPassword } from '../passwords';
import { flagBits, isPhone, keyIdPrefixes, type LockUser } from '../usersAndKeys';
import { expectLength, type LockCommands, lockSuccess, requireFound } from './Commands';

const MAX_USERS = 33;
/** Only set in answers, for users with a password. */
const PASSWORD_FLAG = 16;

function encodeUser({ keys }: Lock, { id, role, flags, name, password }: LockUser): Buffer {
  const userKeys = keys.filter((key) => key.userId === id);
  const phones = userKeys.filter(isPhone).length;
  const fingers = userKeys.filter((key) => key.id.startsWith(keyIdPrefixes.finger)).length;
  const cards = userKeys.length - phones - fingers;
  const allFlags = (flags & ~PASSWORD_FLAG) | (password ? PASSWORD_FLAG : 0);
  // 0: the number of electronic keys, which the app ignores.
  return Buffer.of(id, role, allFlags, ...name, 0, phones, cards, fingers);
}

/** There is no error code for a missing user, so the lock reports a wrong password. */
const requireUser = (lock: Lock, id: number | undefined) =>
  requireFound(lock.findUser(id ?? -1), 'BLE_ERR_BIZ_USER_PASSWORD_INVALID');

export const users: LockCommands = {
  [ble.BLE_P_CMD_USER_LIST_REQ]: (lock) =>
    lockSuccess(...lock.users.map((one) => encodeUser(lock, one))),

  [ble.BLE_P_CMD_USER_CREATE_REQ](lock, payload) {
    expectLength(payload, 19);
    // The app sends the ID twice.
    const [requestedId = 0, , flags = 0] = payload;
    const name = payload.subarray(3);
    if (lock.users.some((one) => decodeName(one.name) === decodeName(name))) {
      throw new LockError('BLE_ERR_BIZ_USER_ALREADY_EXISTS');
    }
    if (lock.users.length >= MAX_USERS) {
      throw new LockError('BLE_ERR_BIZ_USER_FULL');
    }
    let id = requestedId;
    while (lock.findUser(id)) {
      id += 1;
    }
    lock.users = [...lock.users, { id, role: 0, flags, name }];
    lock.log.add('EVENT_USER_ADD', id);
    return lockSuccess(id);
  },

  [ble.BLE_P_CMD_USER_EDIT_REQ](lock, payload) {
    expectLength(payload, 19);
    const user = requireUser(lock, payload[0]);
    const wasDisabled = user.flags & flagBits.forbidden;
    Object.assign(user, { role: payload[1], flags: payload[2], name: payload.subarray(3) });
    const isDisabled = user.flags & flagBits.forbidden;
    if (isDisabled !== wasDisabled) {
      lock.log.add(isDisabled ? 'EVENT_USER_DISABLE' : 'EVENT_USER_ENABLE', user.id);
    }
    return lockSuccess();
  },

  [ble.BLE_P_CMD_USER_DELETE_REQ](lock, payload) {
    expectLength(payload, 1);
    const { id } = requireUser(lock, payload[0]);
    const hadThisPhone = lock.keys.some((key) => key.userId === id && key.id === lock.phoneKeyId);
    lock.log.add('EVENT_USER_DELETE', id);
    lock.users = lock.users.filter((one) => one.id !== id);
    lock.keys = lock.keys.filter((key) => key.userId !== id);
    // 1 if the connected phone was a key of the user.
    return lockSuccess(hadThisPhone ? 1 : 0);
  },

  [ble.BLE_P_CMD_USER_SET_PASSWORD_REQ](lock, payload) {
    expectLength(payload, 19);
    const user = requireUser(lock, payload[0]);
    // The encrypted password is between two zeros.
    const password = decryptPassword(lock.world, payload.subarray(2, 18));
    if (lock.users.some((one) => one !== user && one.password === password)) {
      throw new LockError('BLE_ERR_BIZ_USER_PASSWORD_CONFLICT');
    }
    lock.log.add(user.password ? 'EVENT_PASSWORD_MODIFY' : 'EVENT_PASSWORD_ADD', user.id);
    user.password = password;
    return lockSuccess();
  },

  [ble.BLE_P_CMD_USER_DEL_PASSWORD_REQ](lock, payload) {
    expectLength(payload, 1);
    const user = requireUser(lock, payload[0]);
    if (!user.password) {
      throw new LockError('BLE_ERR_BIZ_USER_PASSWORD_NOT_EXIST');
    }
    user.password = undefined;
    lock.log.add('EVENT_PASSWORD_DELETE', user.id);
    return lockSuccess();
  },
};
