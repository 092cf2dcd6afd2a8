import { callsOf, id, json, text } from '@orsel/cloud/api/call';
import { allGeneralLocks } from '../../devices/general/generalLocks';
import { leaveVoiceMessage } from '../../devices/general/leaveVoiceMessage';
import { Refusal } from '../../ServiceError';
import { answers } from '../CallHandlers';
import { generalLockOf } from '../locks/requireGeneralLock';
import { checkUserSign } from '../userSignature';

const { post } = callsOf({ envelope: 'A', sessionHeader: 'sessionId' });

/** What the platform's own pages ask for new locks, and about voice messages. */
const devicePageCalls = {
  /** With what the lock's code says. The user signs the session, both ids and their own. */
  PAGE_BIND_LOCK: post('/api/pages/bindLock', {
    deviceId: text,
    tid: text,
    code: text,
    sign: text,
  }),
  /** `userId`: whom the lock is to say it. */
  PAGE_LEAVE_VOICE_MESSAGE: post('/api/pages/leaveVoiceMessage', {
    deviceId: text,
    userId: id,
    message: json<object>(),
  }),
};

export const devicePages = answers(devicePageCalls, {
  PAGE_BIND_LOCK(request) {
    const { world, account, session, fields } = request;
    const { deviceId, tid, sign } = fields;
    const home = allGeneralLocks(world).find((one) => one.deviceId === deviceId);
    if (!home) {
      throw new Refusal('ERR_DEVICE_NOT_ACTIVATED');
    }
    if (!home.binding) {
      throw new Refusal('ERR_HTTP_SERVER_DATA_EXIST');
    }
    checkUserSign(request, sign, [session.id, tid, deviceId, account.userId]);
    home.binding.checkCode(fields);
    home.binding.welcome(account);
  },

  PAGE_LEAVE_VOICE_MESSAGE(request) {
    const { deviceId, userId, message } = request.fields;
    const home = generalLockOf(request, deviceId);
    leaveVoiceMessage(home, request.account, home.people.userWithId(userId), message);
  },
});
