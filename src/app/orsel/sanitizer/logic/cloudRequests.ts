import { SANITIZER_API } from '@orsel/cloud/api/SANITIZER_API';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { removeStoredCard } from '@orsel/devices/removeStoredCard';
import { EventType } from '@orsel/foundation/constants/EventType';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { ignoreAlreadyDone } from '@orsel/foundation/results/verifyOnFailure';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';

/** Puts the administrator first. */
export async function getUserList(sn: string, deviceModel: string) {
  const response = await SANITIZER_API.SANITIZER_USER_LIST({ sn, deviceModel });
  const data = response.data?.sort((one, other) => one.role - other.role);
  return { ...response, data };
}

export const setDeviceDisplayName = (sn: string, deviceModel: string, nickname: string) =>
  SANITIZER_API.SANITIZER_SET_NICK_NAME({ sn, deviceModel, nickname });

/** Throws if `uid` is missing, because the cloud would then remove the signed-in user. */
export async function removeUser(sn: string, deviceModel: string, uid?: string | number) {
  if (CommonUtils.isEmpty(uid)) {
    throw new Error('The user to remove has no ID');
  }
  const response = await SANITIZER_API.SANITIZER_UNBIND({ sn, deviceModel, uid });
  AppEventBus.emit(EventType.EVENT_TYPE_ON_DEVICE_USER_GONE, uid);
  return response;
}

/** Removes the sanitizer from the signed-in user's account. The other users keep access. */
export async function unbindSanitizer(sn: string, deviceModel: string): Promise<void> {
  const request = SANITIZER_API.SANITIZER_UNBIND({ sn, deviceModel, uid: '' });
  // With this code, the user has already lost access to the sanitizer.
  await ignoreAlreadyDone(request, errorCodes.ERROR_HTTP_USER_NOT_AUTH);
  await removeStoredCard(sn);
}

/**
 * Returns the current `extData` of the card, or undefined if the sanitizer has no accessory that is online.
 */
export async function getExtData({ devId, sn }: CardDeviceInfoModel) {
  const { data } = await SANITIZER_API.SANITIZER_GET_EXT_DATA({ devId, sn });
  return data?.attach?.deviceModel ? data : undefined;
}
