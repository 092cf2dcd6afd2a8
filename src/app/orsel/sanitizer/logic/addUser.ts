import { SANITIZER_API } from '@orsel/cloud/api/SANITIZER_API';
import type { PhoneNumber } from '@orsel/cloud/keys/keyService';
import { QEVManager } from '@orsel/cloud/keys/QEVManager';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { localised } from '@orsel/devices/profiles/localised';
import { ProfileLoader } from '@orsel/devices/profiles/ProfileLoader';
import { EventType } from '@orsel/foundation/constants/EventType';
import { locks } from '@orsel/foundation/constants/locks';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Config } from '@orsel/foundation/session/Config';
import { keyOfUser } from '@orsel/lockfamilies/keyOfUser';

/** Shares a sanitizer with somebody. `licenseFor` writes the request for their licence. */
export async function addUser(
  card: CardDeviceInfoModel,
  person: PhoneNumber,
  licenseFor: (authKeyLabel: string, userKeyLabel: string) => string,
) {
  const { sn, deviceModel } = card;
  const key = await keyOfUser(person);
  const { data } = await SANITIZER_API.SANITIZER_DETAIL_INFO({ sn, deviceModel });
  const { remoteUnlockKeyLabel } = data;
  const licToken = await new QEVManager().issueAuthKeyLicense(
    licenseFor(remoteUnlockKeyLabel, key.userKeyLabel),
    Config.getInstance().getUserKeyLabel() ?? '',
  );
  const resultData = await SANITIZER_API.SANITIZER_SHARE_BING({
    sn,
    deviceModel,
    ...person,
    nickname: await productName(card),
    remoteUnlockKeyLabel,
    licToken,
  });
  AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_SANITIZER_USER_LIST);
  return { resultData, toUserInfo: { ...key, ...person, role: locks.DEVICE_ROLE.NORMAL } };
}

/** What the new user's app calls the sanitizer at first. */
async function productName(card: CardDeviceInfoModel): Promise<string> {
  const profile = await new ProfileLoader().load('deviceProfile', card);
  if (!profile) {
    throw new Error(`The profile of ${card.deviceModel} can't be had`);
  }
  return localised(profile, 'ProductName') ?? '';
}
