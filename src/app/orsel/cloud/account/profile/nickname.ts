import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Config } from '@orsel/foundation/session/Config';
import { OrselAPI } from '../../api/OrselAPI';
import { updateUserInfo } from '../userRecord';

export async function setUserNickname(nickname: string): Promise<string> {
  const session = Config.getInstance().getSessionId();
  await OrselAPI.SET_USER_NICKNAME({ nickname }, session);
  await updateUserInfo(session, { nickName: nickname });
  AppEventBus.emit(EventType.EVENT_TYPE_ON_UPDATE_ACCOUNT_INFO);
  return nickname;
}
