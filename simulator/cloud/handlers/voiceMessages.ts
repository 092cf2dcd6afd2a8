import { generalLockCalls } from '@orsel/cloud/api/generalLockCalls';
import { handleCalls } from '../CallHandlers';
import { requireGeneralLock } from '../locks/requireGeneralLock';

/** Messages that General locks play to their users. */
export const voiceMessages = handleCalls(generalLockCalls, {
  GET_USER_VOICE_MSG_INFO(request) {
    const { deviceId, userId } = request.fields;
    const { people, voiceMessages } = requireGeneralLock(request, deviceId);
    return voiceMessages.get(people.requireUser(userId));
  },
});
