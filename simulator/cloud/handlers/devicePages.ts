import { createCallBuilders, id, json, text } from '@orsel/cloud/api/call';
import { allGeneralLocks } from '../../devices/general/generalLocks';
import { leaveVoiceMessage } from '../../devices/general/leaveVoiceMessage';
import { ServiceError } from '../../ServiceError';
import { handleCalls } from '../CallHandlers';
import { requireGeneralLock } from '../locks/requireGeneralLock';
import { verifyUserSignature } from '../userSignature';

const { post } = createCallBuilders({ envelope: 'A', sessionHeader: 'sessionId' });

/** REST calls that the platform's web pages make to bind a new lock or leave a voice message. */
const devicePageCalls = {
  /** The first three fields are from the lock's QR code. */
  PAGE_BIND_LOCK: post('/api/pages/bindLock', {
    deviceId: text,
    tid: text,
    code: text,
    sign: text,
  }),
  /** `userId`: the lock user who will hear the message. */
  PAGE_LEAVE_VOICE_MESSAGE: post('/api/pages/leaveVoiceMessage', {
    deviceId: text,
    userId: id,
    message: json<object>(),
  }),
};

export const devicePages = handleCalls(devicePageCalls, {
  PAGE_BIND_LOCK(request) {
    const { world, account, session, fields } = request;
    const { deviceId, tid, sign } = fields;
    const generalLock = allGeneralLocks(world).find((candidate) => candidate.deviceId === deviceId);
    if (!generalLock) {
      throw new ServiceError('ERR_DEVICE_NOT_ACTIVATED');
    }
    // No binding is in progress, because the lock already has an administrator.
    if (!generalLock.binding) {
      throw new ServiceError('ERR_HTTP_SERVER_DATA_EXIST');
    }
    verifyUserSignature(request, sign, [session.id, tid, deviceId, account.userId]);
    generalLock.binding.checkCode(fields);
    generalLock.binding.bindFromWebPage(account);
  },

  PAGE_LEAVE_VOICE_MESSAGE(request) {
    const { deviceId, userId, message } = request.fields;
    const generalLock = requireGeneralLock(request, deviceId);
    leaveVoiceMessage(
      generalLock,
      request.account,
      generalLock.people.requireUser(userId),
      message,
    );
  },
});
