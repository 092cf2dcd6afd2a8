/*
 * Answers lock calls that don't depend on the lock family: enrolling a phone key, removing and
 * naming a lock, its firmware versions and its unlock history. Apart from the key report, each
 * handler first looks up the lock by the serial that the app sends, on behalf of the calling
 * account.
 */
import { orselLockCalls } from '@orsel/cloud/api/orselLockCalls';
import { lockRegistry } from '../../devices/lock/LockRegistry';
import { ServiceError } from '../../ServiceError';
import { handleCalls } from '../CallHandlers';
import { requireLock } from '../locks/lockUsers';
import { requireDeviceBySerial } from '../requireDeviceBySerial';

export const locks = handleCalls(orselLockCalls, {
  /** The app reports that a lock has accepted the phone's key. */
  BOND_SUBMIT_LOCK_INFO({ world, account, fields: { lockSn, keyId } }) {
    const certificate = account.certificates.find((candidate) => candidate.keyId === keyId);
    if (!certificate) {
      throw new ServiceError('ERROR_HTTP_USER_NOT_AUTH', 'The account has no such phone key');
    }
    account.addPhoneKey(lockRegistry(world).findOrCreate(lockSn), certificate.connectType);
  },

  DELETE_LOCK(request) {
    // `sn` is the exact serial. `lockSn` may differ in case.
    const { sn = '' } = requireDeviceBySerial(request, request.fields.lockSn);
    request.account.removeDevice(sn);
  },

  SET_LOCK_DISPLAY_NAME(request) {
    const { lockSn, displayName } = request.fields;
    // Names are filed under the stored serial, so a different spelling of the same serial reaches
    // the same entry.
    const { sn = lockSn } = requireDeviceBySerial(request, lockSn);
    request.account.deviceNames.set(sn, displayName);
  },

  CHECK_LOCK_VERSION(request) {
    const { firmwareVersion = '', fwReadyVersion = '' } =
      requireDeviceBySerial(request, request.fields.lockSn).extData ?? {};
    return { currentVersion: firmwareVersion, newVersion: fwReadyVersion };
  },

  GET_UNLOCK_RECORD(request) {
    const { lockSn, page, pageSize } = request.fields;
    // Pages start at 1: page 2 with 20 records per page gives `slice(20, 40)`. A page past the end
    // is empty.
    return requireLock(request, lockSn).unlocks.slice((page - 1) * pageSize, page * pageSize);
  },
});
