import { generalLockCalls } from '@orsel/cloud/api/generalLockCalls';
import { allGeneralLocks } from '../../devices/general/generalLocks';
import { ServiceError } from '../../ServiceError';
import { handleCalls } from '../CallHandlers';
import { verifyUserSignature } from '../userSignature';

export const generalLockBinding = handleCalls(generalLockCalls, {
  GENERAL_LOCK_SUBMIT_BIND_INFO(request) {
    const { world, account, session, fields } = request;
    const { tid, deviceId, code, mac, chkval, aesCiphertext, sign } = fields;
    request.requireCheckValue(chkval, session.id, tid, deviceId, code, mac, aesCiphertext);
    const generalLock = allGeneralLocks(world).find((candidate) => candidate.deviceId === deviceId);
    if (!generalLock) {
      throw new ServiceError('ERR_DEVICE_NOT_ACTIVATED');
    }
    const { serial } = generalLock.lock;
    const values = [session.id, tid, serial, deviceId, account.userId, aesCiphertext];
    verifyUserSignature(request, sign, values);
    // No binding is in progress, because the lock already has an administrator.
    if (!generalLock.binding) {
      throw new ServiceError('ERR_HTTP_SERVER_DATA_EXIST');
    }
    generalLock.binding.submitBindInfo(account, fields);
  },

  GENERAL_LOCK_GET_BIND_STATUS({ account, fields }) {
    const isBound = account.cardRows().some(({ deviceId }) => deviceId === fields.deviceId);
    return { status: isBound ? 1 : 0 };
  },
});
