import { initQEV } from '@orsel/cloud/account/keyService';
import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { Config } from '@orsel/foundation/session/Config';
import type { UserInfo } from '@orsel/foundation/session/UserInfo';
import { CardController } from '@orsel/home/devices/CardController';
import type { CardDeviceInfoModel } from '@orsel/home/devices/CardDeviceInfoModel';

/** Has the app go on as this user, and gives the card of one of his devices. */
export async function cardFor(user: UserInfo, deviceId: string): Promise<CardDeviceInfoModel> {
  Config.getInstance().setUserInfo(user);
  await DBUtils.init(String(user.userId));
  await initQEV({ phoneNumber: user.account, countryCode: user.countryCode ?? '' });
  const { devices } = await CardController.getInstance()._getDeviceList();
  const card = devices.find((device) => device.deviceId === deviceId);
  if (!card) {
    throw new Error('The user has no such device');
  }
  return card;
}
