import { initQEV } from '@orsel/cloud/keys/keyService';
import { cards } from '@orsel/devices/CardController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { UserInfo } from '@orsel/foundation/session/UserInfo';
import { setCurrentUser } from './setCurrentUser';

/** Signs the app in as `user` and returns the card of one of their devices. */
export async function signInAndLoadCard(
  user: UserInfo,
  deviceId: string,
): Promise<CardDeviceInfoModel> {
  await setCurrentUser(user);
  await initQEV({ phoneNumber: user.account, countryCode: user.countryCode ?? '' });
  const { devices } = await cards()._getDeviceList();
  const card = devices.find((device) => device.deviceId === deviceId);
  if (!card) {
    throw new Error('The user has no such device');
  }
  return card;
}
