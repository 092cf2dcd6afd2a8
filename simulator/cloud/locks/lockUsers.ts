import type { LockUserDetail, LockUserRow } from '@orsel/cloud/api/responses/locks';
import { records } from '@orsel/foundation/constants/records';
import { asGeneralLock } from '../../devices/general/generalLocks';
import { decodeName } from '../../devices/lock/fields';
import type { Lock } from '../../devices/lock/Lock';
import { lockRegistry } from '../../devices/lock/LockRegistry';
import {
  flagBits,
  isPhone,
  keyIdPrefixes,
  type LockKey,
  type LockUser,
} from '../../devices/lock/usersAndKeys';
import { ServiceError } from '../../ServiceError';
import { perWorld } from '../../world/perWorld';
import type { Account } from '../accounts/Account';
import type { CloudRequest } from '../CloudRequest';
import { requireDeviceBySerial } from '../requireDeviceBySerial';
import { getAccessState } from './accessChanges';

/** Exists only in the cloud, not on the lock. */
interface UserProfile {
  displayName: string;
  portrait: string;
}

const userProfiles = perWorld(() => new Map<LockUser, UserProfile>());

export function userProfileOf({ world }: Lock, user: LockUser): UserProfile {
  const profile = userProfiles(world).get(user) ?? { displayName: '', portrait: '' };
  userProfiles(world).set(user, profile);
  return profile;
}

export function requireLock(request: CloudRequest<unknown>, serial: string): Lock {
  const { sn = serial, deviceModel } = requireDeviceBySerial(request, serial);
  // Creates the lock if a test has only added its row to the account's device list.
  return lockRegistry(request.world).findOrCreate(sn, deviceModel);
}

/** Each lock has a default user with ID 0, whose name is fixed. */
const getUserName = ({ id, name }: LockUser) => (id === 0 ? '默认用户' : decodeName(name));

export function requireUserByName({ users }: Lock, name: string): LockUser {
  const user = users.find((candidate) => getUserName(candidate) === name);
  if (!user) {
    throw new ServiceError('ERROR_SYSTEM_ERROR', `The lock has no user "${name}"`);
  }
  return user;
}

export function requireLockKey({ keys }: Lock, id: string): LockKey {
  const key = keys.find((candidate) => candidate.id.toUpperCase() === id.toUpperCase());
  if (!key) {
    throw new ServiceError('ERROR_SYSTEM_ERROR', `The lock has no key "${id}"`);
  }
  return key;
}

export function userRow(lock: Lock, user: LockUser, account: Account): LockUserRow {
  const { id } = user;
  // `uid` is the certificate's ID, not the user's. Locks store a phone as a key with this ID.
  const ownKeys = account.certificates.map(({ uid }) => uid);
  const hasPhoneOfAccount = lock.keys.some((key) => key.userId === id && ownKeys.includes(key.id));
  // Until the lock knows the user's phone, the name identifies the user.
  const currentUser = hasPhoneOfAccount || (id !== 0 && getUserName(user) === account.nickName);
  return {
    id,
    userName: getUserName(user),
    ...userProfileOf(lock, user),
    phoneNumber: currentUser ? account.phoneNumber : '',
    currentUser,
    role: user.flags & flagBits.admin ? 1 : 0,
    userId: currentUser ? account.userId : 0,
    ...getAccessState(lock, user),
    ...asGeneralLock(lock)?.people.getUserListFields(user, account),
  };
}

const { BAYONET_KEY, HUAWEI_KEY, IC_KEY, V_CARD_KEY } = records.UNLOCK_KEY_TYPE;
const nfcTypes: Readonly<Record<string, number | undefined>> = {
  [keyIdPrefixes.fob]: BAYONET_KEY,
  [keyIdPrefixes.wallet]: HUAWEI_KEY,
  [keyIdPrefixes.ic]: IC_KEY,
  [keyIdPrefixes.vCard]: V_CARD_KEY,
};
const nfcType = ({ id }: LockKey) => nfcTypes[id.slice(0, 4)];

export function userDetail(lock: Lock, user: LockUser): LockUserDetail {
  const userKeys = lock.keys.filter((key) => key.userId === user.id);
  const row = (key: LockKey) => ({
    sn: key.id,
    displayName: decodeName(key.name),
    type: nfcType(key),
    ...getAccessState(lock, key),
  });
  return {
    ...getAccessState(lock, user),
    passwordEnabled: user.password ? 1 : 0,
    fingerCount: userKeys.filter(({ id }) => id.startsWith(keyIdPrefixes.finger)).length,
    mobiles: userKeys.filter(isPhone).map(row),
    nfcs: userKeys.filter(nfcType).map(row),
    ...asGeneralLock(lock)?.people.getUserDetailFields(user),
    ...asGeneralLock(lock)?.themes.getChoice(user),
  };
}
