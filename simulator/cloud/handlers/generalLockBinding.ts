import { generalLockCalls } from '@orsel/cloud/api/generalLockCalls';
import { allGeneralLocks } from '../../devices/general/generalLocks';
import { Refusal } from '../../ServiceError';
import { answers } from '../CallHandlers';
import { checkUserSign } from '../userSignature';

/** New General locks get their administrator. */
export const generalLockBinding = answers(generalLockCalls, {
  GENERAL_LOCK_SUBMIT_BIND_INFO(request) {
    const { world, account, session, fields } = request;
    const { tid, deviceId, code, mac, chkval, aesCiphertext, sign } = fields;
    request.check(chkval, session.id, tid, deviceId, code, mac, aesCiphertext);
    const home = allGeneralLocks(world).find((one) => one.deviceId === deviceId);
    if (!home) {
      throw new Refusal('ERR_DEVICE_NOT_ACTIVATED');
    }
    const { serial } = home.lock;
    const texts = [session.id, tid, serial, deviceId, account.userId, aesCiphertext];
    checkUserSign(request, sign, texts);
    if (!home.binding) {
      throw new Refusal('ERR_HTTP_SERVER_DATA_EXIST');
    }
    home.binding.take(account, fields);
  },

  GENERAL_LOCK_GET_BIND_STATUS({ account, fields }) {
    const isBound = account.cardRows().some(({ deviceId }) => deviceId === fields.deviceId);
    return { status: isBound ? 1 : 0 };
  },
});
