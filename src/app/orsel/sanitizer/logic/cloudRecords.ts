import { SANITIZER_API } from '@orsel/cloud/api/SANITIZER_API';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';

// What the cloud keeps of a sanitizer. Its calls tell sanitizers by serial and model together.

/** The whole answer; its users begin with the owner. */
export async function getUserList(sn: string, deviceModel: string) {
  const answer = await SANITIZER_API.SANITIZER_USER_LIST({ sn, deviceModel });
  const data = answer.data && [...answer.data].sort((one, other) => one.role - other.role);
  return { ...answer, data };
}

export async function setDeviceDisplayName(sn: string, deviceModel: string, nickname: string) {
  const answer = await SANITIZER_API.SANITIZER_SET_NICK_NAME({ sn, deviceModel, nickname });
  AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE);
  return answer;
}

/** Without an id the call would take the sanitizer from the signed-in user. */
export async function removeUser(sn: string, deviceModel: string, uid?: string | number) {
  if (CommonUtils.isEmpty(uid)) {
    throw new Error('The user to remove has no id');
  }
  const answer = await SANITIZER_API.SANITIZER_UNBIND({ sn, deviceModel, uid });
  AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_SANITIZER_USER_LIST);
  return answer;
}

/** The signed-in user gives the sanitizer up. Its other users keep it. */
export async function leaveSanitizer(sn: string, deviceModel: string) {
  const answer = await SANITIZER_API.SANITIZER_UNBIND({ sn, deviceModel, uid: '' });
  AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE);
  return answer;
}

/** The sanitizer's state with its accessory, or nothing when it sits in none. */
export async function getAccessory({ devId, sn }: CardDeviceInfoModel) {
  const { data } = await SANITIZER_API.SANITIZER_GET_EXT_DATA({ devId, sn });
  return data?.attach?.deviceModel ? data : undefined;
}
