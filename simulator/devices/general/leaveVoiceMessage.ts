import { JPushType } from '@orsel/cloud/push/JPushType';
import { themes } from '@orsel/foundation/constants/themes';
import type { VoiceMessageData } from '@orsel/generallock/types';
import type { Account } from '../../cloud/accounts/Account';
import { decodeName } from '../lock/fields';
import type { LockUser } from '../lock/usersAndKeys';
import type { GeneralLock } from './GeneralLock';

const { VoiceMessageStatus: status, VOICE_OPERATE_RECORD_TYPE: operation } = themes;
const VOICE_RECORD = 19;

/**
 * What the platform's web page does with a recording that the app has uploaded: the lock will say it to
 * the user. `message` is the description that the app gave, with the length of the recording.
 */
export function leaveVoiceMessage(
  generalLock: GeneralLock,
  by: Account,
  user: LockUser,
  message: object,
) {
  const extData = JSON.stringify(message);
  generalLock.voiceMessages.set(user, { status: status.SETTING, extData });
  generalLock.queueTask({
    apply() {
      generalLock.voiceMessages.set(user, { status: status.SET_SUCCESS, extData });
      const told: VoiceMessageData = {
        uid: by.userId,
        userNickname: by.nickName,
        optType: operation.SET_VOICE_MSG,
        targetUserName: decodeName(user.name),
        result: 0,
      };
      generalLock.addRecord(VOICE_RECORD, told);
      generalLock.sendPush(JPushType.JPUSH_LOCK_RECORD);
    },
  });
}
