import { generalLockCalls } from '@orsel/cloud/api/generalLockCalls';
import { answers } from '../CallHandlers';
import { generalLockOf } from '../locks/requireGeneralLock';

/** What General locks say to their users. */
export const voiceMessages = answers(generalLockCalls, {
  GET_USER_VOICE_MSG_INFO(request) {
    const { deviceId, userId } = request.fields;
    const { people, voiceMessages } = generalLockOf(request, deviceId);
    return voiceMessages.get(people.userWithId(userId));
  },
});
