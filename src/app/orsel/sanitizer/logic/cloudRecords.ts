import { SANITIZER_API } from '@orsel/cloud/api/SANITIZER_API';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { isRecord } from '@orsel/devices/coerce';
import { removeStoredCard } from '@orsel/devices/removeStoredCard';
import { EventType } from '@orsel/foundation/constants/EventType';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { ignoreAlreadyDone } from '@orsel/foundation/results/verifyOnFailure';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';

// What the cloud keeps of a sanitizer. Its calls tell sanitizers by serial and model together.

/** The whole answer, without what is no user; its users begin with the owner. */
export async function getUserList(sn: string, deviceModel: string) {
  const answer = await SANITIZER_API.SANITIZER_USER_LIST({ sn, deviceModel });
  const data = answer.data?.filter(isRecord).sort((one, other) => one.role - other.role);
  return { ...answer, data };
}

export const setDeviceDisplayName = (sn: string, deviceModel: string, nickname: string) =>
  SANITIZER_API.SANITIZER_SET_NICK_NAME({ sn, deviceModel, nickname });

/** Without an id the call would take the sanitizer from the signed-in user. */
export async function removeUser(sn: string, deviceModel: string, uid?: string | number) {
  if (CommonUtils.isEmpty(uid)) {
    throw new Error('The user to remove has no id');
  }
  const answer = await SANITIZER_API.SANITIZER_UNBIND({ sn, deviceModel, uid });
  AppEventBus.emit(EventType.EVENT_TYPE_ON_DEVICE_USER_GONE, uid);
  return answer;
}

/** The signed-in user gives the sanitizer up. Its other users keep it. */
export async function unbindSanitizer(sn: string, deviceModel: string): Promise<void> {
  const order = SANITIZER_API.SANITIZER_UNBIND({ sn, deviceModel, uid: '' });
  await ignoreAlreadyDone(order, errorCodes.ERROR_HTTP_USER_NOT_AUTH);
  await removeStoredCard(sn);
}

/** The sanitizer's state with its accessory, or nothing when it sits in none. */
export async function getAccessory({ devId, sn }: CardDeviceInfoModel) {
  const { data } = await SANITIZER_API.SANITIZER_GET_EXT_DATA({ devId, sn });
  return data?.attach?.deviceModel ? data : undefined;
}
