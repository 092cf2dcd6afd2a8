import { orselLockCalls } from '@orsel/cloud/api/orselLockCalls';
import { locksAround } from '../../devices/lock/LockRegistry';
import { Refusal } from '../../ServiceError';
import { answers } from '../CallHandlers';
import { lockOf } from '../locks/people';
import { ownedLock } from '../requireDeviceBySerial';

export const locks = answers(orselLockCalls, {
  BOND_SUBMIT_LOCK_INFO({ world, account, fields: { lockSn, keyId } }) {
    const certificate = account.certificates.find((one) => one.keyId === keyId);
    if (!certificate) {
      throw new Refusal('ERROR_HTTP_USER_NOT_AUTH', 'The account has no such phone key');
    }
    account.opens(locksAround(world).known(lockSn), certificate.connectType);
  },

  DELETE_LOCK(request) {
    const { sn = '' } = ownedLock(request, request.fields.lockSn);
    request.account.loses(sn);
  },

  SET_LOCK_DISPLAY_NAME(request) {
    const { lockSn, displayName } = request.fields;
    const { sn = lockSn } = ownedLock(request, lockSn);
    request.account.deviceNames.set(sn, displayName);
  },

  CHECK_LOCK_VERSION(request) {
    const { firmwareVersion = '', fwReadyVersion = '' } =
      ownedLock(request, request.fields.lockSn).extData ?? {};
    return { currentVersion: firmwareVersion, newVersion: fwReadyVersion };
  },

  GET_UNLOCK_RECORD(request) {
    const { lockSn, page, pageSize } = request.fields;
    return lockOf(request, lockSn).unlocks.slice((page - 1) * pageSize, page * pageSize);
  },
});
