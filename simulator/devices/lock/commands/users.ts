import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { nameIn } from '../fields';
import type { Lock } from '../Lock';
import { LockRefusal } from '../LockError';
import { decryptPassword } from '../passwords';
import { flags, idBeginnings, isPhone, type LockUser } from '../usersAndKeys';
import { type Commands, expectLength, found, good } from './Commands';

const MOST_USERS = 33;
const PASSWORD_FLAG = 16;

function record({ keys }: Lock, { id, role, flags, name, password }: LockUser): Buffer {
  const own = keys.filter((key) => key.user === id);
  const phones = own.filter(isPhone).length;
  const fingers = own.filter((key) => key.id.startsWith(idBeginnings.finger)).length;
  const cards = own.length - phones - fingers;
  const present = (flags & ~PASSWORD_FLAG) | (password ? PASSWORD_FLAG : 0);
  return Buffer.of(id, role, present, ...name, 0, phones, cards, fingers);
}

const theUser = (lock: Lock, id: number | undefined) =>
  found(lock.user(id ?? -1), 'BLE_ERR_BIZ_USER_PASSWORD_INVALID');

export const users: Commands = {
  [ble.BLE_P_CMD_USER_LIST_REQ]: (lock) => good(...lock.users.map((one) => record(lock, one))),

  [ble.BLE_P_CMD_USER_CREATE_REQ](lock, payload) {
    expectLength(payload, 19);
    const [wanted = 0, , flags = 0] = payload;
    const name = payload.subarray(3);
    if (lock.users.some((one) => nameIn(one.name) === nameIn(name))) {
      throw new LockRefusal('BLE_ERR_BIZ_USER_ALREADY_EXISTS');
    }
    if (lock.users.length >= MOST_USERS) {
      throw new LockRefusal('BLE_ERR_BIZ_USER_FULL');
    }
    let id = wanted;
    while (lock.user(id)) {
      id += 1;
    }
    lock.users = [...lock.users, { id, role: 0, flags, name }];
    lock.log.add('EVENT_USER_ADD', id);
    return good(id);
  },

  [ble.BLE_P_CMD_USER_EDIT_REQ](lock, payload) {
    expectLength(payload, 19);
    const user = theUser(lock, payload[0]);
    const before = user.flags & flags.forbidden;
    Object.assign(user, { role: payload[1], flags: payload[2], name: payload.subarray(3) });
    const now = user.flags & flags.forbidden;
    if (now !== before) {
      lock.log.add(now ? 'EVENT_USER_DISABLE' : 'EVENT_USER_ENABLE', user.id);
    }
    return good();
  },

  [ble.BLE_P_CMD_USER_DELETE_REQ](lock, payload) {
    expectLength(payload, 1);
    const { id } = theUser(lock, payload[0]);
    const heldThisPhone = lock.keys.some((key) => key.user === id && key.id === lock.phoneKey);
    lock.log.add('EVENT_USER_DELETE', id);
    lock.users = lock.users.filter((one) => one.id !== id);
    lock.keys = lock.keys.filter((key) => key.user !== id);
    return good(heldThisPhone ? 1 : 0);
  },

  [ble.BLE_P_CMD_USER_SET_PASSWORD_REQ](lock, payload) {
    expectLength(payload, 19);
    const user = theUser(lock, payload[0]);
    const password = decryptPassword(lock.world, payload.subarray(2, 18));
    if (lock.users.some((one) => one !== user && one.password === password)) {
      throw new LockRefusal('BLE_ERR_BIZ_USER_PASSWORD_CONFLICT');
    }
    lock.log.add(user.password ? 'EVENT_PASSWORD_MODIFY' : 'EVENT_PASSWORD_ADD', user.id);
    user.password = password;
    return good();
  },

  [ble.BLE_P_CMD_USER_DEL_PASSWORD_REQ](lock, payload) {
    expectLength(payload, 1);
    const user = theUser(lock, payload[0]);
    if (!user.password) {
      throw new LockRefusal('BLE_ERR_BIZ_USER_PASSWORD_NOT_EXIST');
    }
    user.password = undefined;
    lock.log.add('EVENT_PASSWORD_DELETE', user.id);
    return good();
  },
};
