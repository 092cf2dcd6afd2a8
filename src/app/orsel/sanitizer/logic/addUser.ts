import type { PhoneNumber } from '@orsel/cloud/account/keyService';
import { SANITIZER_API } from '@orsel/cloud/api/SANITIZER_API';
import { QEVManager } from '@orsel/cloud/bridges/QEVManager';
import { locks } from '@orsel/foundation/constants/locks';
import { Config } from '@orsel/foundation/session/Config';
import type { CardDeviceInfoModel } from '@orsel/home/devices/CardDeviceInfoModel';
import { localised } from '@orsel/home/devices/profiles/localised';
import { ProfileLoader } from '@orsel/home/devices/profiles/ProfileLoader';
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
