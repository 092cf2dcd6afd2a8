/*
 * Tracks a voice message from sending to delivery. The message is stored as being set at once, and
 * a queued task later marks it as set, adds a record and sends a push.
 */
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
 * Sends a voice message to the lock, which plays it to `user`. `message` contains details such as the
 * duration.
 */
export function leaveVoiceMessage(
  generalLock: GeneralLock,
  sender: Account,
  user: LockUser,
  message: object,
) {
  // Serialized before queueing, so both states carry the same details even if the caller changes
  // `message` later.
  const extData = JSON.stringify(message);
  generalLock.voiceMessages.set(user, { status: status.SETTING, extData });
  generalLock.queueTask({
    apply() {
      generalLock.voiceMessages.set(user, { status: status.SET_SUCCESS, extData });
      // Built only when the task is applied, so the target's name is the one the user has at that
      // moment.
      const record: VoiceMessageData = {
        uid: sender.userId,
        userNickname: sender.nickName,
        optType: operation.SET_VOICE_MSG,
        targetUserName: decodeName(user.name),
        result: 0,
      };
      generalLock.addRecord(VOICE_RECORD, record);
      generalLock.sendPush(JPushType.JPUSH_LOCK_RECORD);
    },
  });
}
