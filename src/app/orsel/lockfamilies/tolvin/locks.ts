import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import type { LockVersion } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { removeStoredCard } from '@orsel/devices/removeStoredCard';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { locks } from '@orsel/foundation/constants/locks';
import { ignoreAlreadyDone } from '@orsel/foundation/results/verifyOnFailure';
import { idsOf, type LockIds } from '../lockIds';

/** The lock goes from the account's list and stays what it is. */
export async function deleteLock(card: LockIds): Promise<string> {
  await ignoreAlreadyDone(OrselAPI.DELETE_LOCK(idsOf(card)), errorCodes.ERROR_HTTP_USER_NOT_AUTH);
  await removeStoredCard(card.lockSn);
  return card.lockSn;
}

export const setLockDisplayName = (card: LockIds, displayName: string) =>
  OrselAPI.SET_LOCK_DISPLAY_NAME({ ...idsOf(card), displayName });

const versionOf = async (card: LockIds) => (await OrselAPI.CHECK_LOCK_VERSION(idsOf(card))).data;

type VersionedCard = LockIds & { readonly architectureType?: string };

/** D1 locks find their firmware by themselves. */
export async function checkLockVersion(
  card: VersionedCard,
): Promise<LockVersion | { newVersion: false } | null | undefined> {
  return card.architectureType === locks.LOCK_ARCHITECTURE_TYPE.D1
    ? { newVersion: false }
    : versionOf(card);
}

/** Answers from the card; the request only tells whether the lock can be reached at all. */
export async function lockSupportBackupBattery(card: CardDeviceInfoModel) {
  await versionOf(card);
  return { supportBackupBattery: card.supportBackupBattery };
}

export async function lockSupportScreenFillLight(card: CardDeviceInfoModel) {
  const version = await versionOf(card);
  return {
    supportScreenFillLight: card.isSupportScreenFillLight(version?.currentVersion),
    defValue: card.screenFillLightDefaultValue(),
  };
}
