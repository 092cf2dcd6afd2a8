/*
 * Gives another user access to a sanitizer by sharing it through the cloud. `addUser` first
 * collects the person's key, the label of the sanitizer's key pair and an initial name, then has a
 * license issued for the two labels and sends it with the share request. If that request fails,
 * the user list decides whether the share took effect anyway.
 */
import type { DeviceUser } from '@orsel/cloud/api/responses/d1';
import { SANITIZER_API } from '@orsel/cloud/api/SANITIZER_API';
import type { PhoneNumber } from '@orsel/cloud/keys/keyService';
import { QEVManager } from '@orsel/cloud/keys/QEVManager';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { getLocalizedField } from '@orsel/devices/profiles/getLocalizedField';
import { ProfileLoader } from '@orsel/devices/profiles/ProfileLoader';
import { locks } from '@orsel/foundation/constants/locks';
import { verifyOnFailure } from '@orsel/foundation/results/verifyOnFailure';
import { Config } from '@orsel/foundation/session/Config';
import { ensureUserKey } from '@orsel/lockfamilies/ensureUserKey';
import { getUserList } from './cloudRequests';

/**
 * Shares a sanitizer with another user. `buildLicenseRequest` returns the request for the license that gives
 * this user access to the sanitizer's key.
 */
export async function addUser(
  card: CardDeviceInfoModel,
  person: PhoneNumber,
  buildLicenseRequest: (authKeyLabel: string, userKeyLabel: string) => string,
) {
  const { sn, deviceModel } = card;
  const [userKey, { data }, nickname] = await Promise.all([
    ensureUserKey(person),
    SANITIZER_API.SANITIZER_DETAIL_INFO({ sn, deviceModel }),
    productName(card),
  ]);
  // The label of the key pair that encrypts the sanitizer's key. It is named as for locks.
  const { remoteUnlockKeyLabel } = data;
  // Needs both labels, so it can't run in parallel with the requests above. The share request
  // carries the result.
  const licToken = await new QEVManager().issueAuthKeyLicense(
    buildLicenseRequest(remoteUnlockKeyLabel, userKey.userKeyLabel),
    Config.getInstance().getUserKeyLabel() ?? '',
  );
  // `role` comes last, so that neither spread can replace it. `hasUser` looks for exactly this
  // `uid` and role.
  const toUserInfo = { ...userKey, ...person, role: locks.DEVICE_ROLE.NORMAL };
  const shareRequest = SANITIZER_API.SANITIZER_SHARE_BING({
    sn,
    deviceModel,
    ...person,
    nickname,
    remoteUnlockKeyLabel,
    licToken,
  });
  await verifyOnFailure<unknown>(shareRequest, () => hasUser(card, toUserInfo));
  return { toUserInfo };
}

async function hasUser(
  { sn, deviceModel }: CardDeviceInfoModel,
  { uid, role }: Pick<DeviceUser, 'uid' | 'role'>,
): Promise<boolean> {
  const { data: users } = await getUserList(sn, deviceModel);
  // Compares the ids as text, so that 42 and `'42'` match. A missing list counts as not shared.
  return !!users?.some((user) => String(user.uid) === String(uid) && user.role === role);
}

/** The new user's initial name for the sanitizer. */
async function productName(card: CardDeviceInfoModel): Promise<string> {
  // An error here rejects the `Promise.all` in `addUser`, before a license is issued or anything
  // is shared.
  const profile = await new ProfileLoader().load('deviceProfile', card);
  if (!profile) {
    throw new Error(`The profile of ${card.deviceModel} could not be loaded`);
  }
  return getLocalizedField(profile, 'ProductName') ?? '';
}
