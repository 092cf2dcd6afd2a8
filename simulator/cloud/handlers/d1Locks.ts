import { d1Calls } from '@orsel/cloud/api/d1Calls';
import { locks } from '@orsel/foundation/constants/locks';
import { d1Locks } from '../../devices/d1/d1Locks';
import { ServiceError } from '../../ServiceError';
import type { Account } from '../accounts/Account';
import { handleCalls } from '../CallHandlers';
import type { CloudRequest } from '../CloudRequest';
import { createPermission, savedKeys } from '../d1Keys';
import { deviceUsers } from '../deviceUsers';
import { requireDeviceBySerial } from '../requireDeviceBySerial';

const { MASTER, NORMAL } = locks.DEVICE_ROLE;

/** Returns the lock, its `keys`, and `saved`: the encrypted keys in the cloud, and the users' permissions. */
function requireD1Lock(request: CloudRequest<{ readonly lockSn: string }>) {
  const { world, fields } = request;
  requireDeviceBySerial(request, fields.lockSn);
  const lock = d1Locks(world).get(fields.lockSn);
  const saved = savedKeys(world).get(fields.lockSn);
  if (!lock?.keys || !saved) {
    throw new ServiceError('ERROR_HTTP_USER_NOT_AUTH', 'The lock has no keys');
  }
  return { lock, keys: lock.keys, saved };
}

interface PageRequest {
  readonly lockSn: string;
  readonly pageIndex: number;
  readonly pageSize: number;
}

/** Page numbers start at 0. */
const getPage = <Row>(rows: readonly Row[], { pageIndex, pageSize }: PageRequest) =>
  rows.slice(pageIndex * pageSize, (pageIndex + 1) * pageSize);

export const d1LockHandlers = handleCalls(d1Calls, {
  GET_LOCK_AUTH_INFO(request) {
    const { saved, keys } = requireD1Lock(request);
    const { remoteUnlockKeyLabel, aesCiphertext, permissions } = saved;
    const permission =
      permissions.get(request.account) ??
      createPermission(request.world, saved, request.account, keys);
    return {
      remoteUnlockKeyLabel,
      aesCiphertext,
      totp: permission.totp,
      licToken: permission.licToken,
    };
  },

  SET_LOCK_NICKNAME(request) {
    const { lockSn, nickname } = request.fields;
    requireDeviceBySerial(request, lockSn);
    request.account.deviceNames.set(lockSn, nickname);
  },

  GET_LOCK_USER_LIST(request) {
    const { lockSn } = request.fields;
    const { saved } = requireD1Lock(request);
    // Locks in the sample data have no stored permissions. For these locks, the user who requests the list
    // counts as the owner.
    const roleOf = (user: Account) =>
      saved.permissions.get(user)?.role ?? (user === request.account ? MASTER : NORMAL);
    return deviceUsers(request.world, lockSn, roleOf);
  },

  UNBIND_LOCK(request) {
    const { lockSn, uid } = request.fields;
    const { saved } = requireD1Lock(request);
    const user = request.findUserOrSelf(uid);
    saved.permissions.delete(user);
    user.removeDevice(lockSn);
  },

  GET_LOCK_UNLOCK_RECORD: (request) => getPage(requireD1Lock(request).lock.unlocks, request.fields),
  GET_LOCK_WARNING_RECORD: (request) => getPage(requireD1Lock(request).lock.alarms, request.fields),
});
