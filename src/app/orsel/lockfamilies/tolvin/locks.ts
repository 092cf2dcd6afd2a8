import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import type { LockVersion } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { removeStoredCard } from '@orsel/devices/removeStoredCard';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { locks } from '@orsel/foundation/constants/locks';
import { ignoreAlreadyDone } from '@orsel/foundation/results/verifyOnFailure';
import { idsOf, type LockIds } from '../lockIds';

/** Removes the lock from the account. Nothing changes on the lock itself. */
export async function deleteLock(card: LockIds): Promise<string> {
  // This error means that the lock is no longer in the account.
  await ignoreAlreadyDone(OrselAPI.DELETE_LOCK(idsOf(card)), errorCodes.ERROR_HTTP_USER_NOT_AUTH);
  await removeStoredCard(card.lockSn);
  return card.lockSn;
}

export const setLockDisplayName = (card: LockIds, displayName: string) =>
  OrselAPI.SET_LOCK_DISPLAY_NAME({ ...idsOf(card), displayName });

const fetchVersion = async (card: LockIds) => (await OrselAPI.CHECK_LOCK_VERSION(idsOf(card))).data;

type LockWithFamily = LockIds & { readonly architectureType?: string };

/** D1 locks check for new firmware themselves, so the app never offers an update. */
export async function checkLockVersion(
  card: LockWithFamily,
): Promise<LockVersion | { newVersion: false } | null | undefined> {
  return card.architectureType === locks.LOCK_ARCHITECTURE_TYPE.D1
    ? { newVersion: false }
    : fetchVersion(card);
}

/** The result comes from the card. The request only detects errors, such as an ended session. */
export async function lockSupportBackupBattery(card: CardDeviceInfoModel) {
  await fetchVersion(card);
  return { supportBackupBattery: card.supportBackupBattery };
}

export async function lockSupportScreenFillLight(card: CardDeviceInfoModel) {
  const version = await fetchVersion(card);
  return {
    supportScreenFillLight: card.isSupportScreenFillLight(version?.currentVersion),
    defValue: card.screenFillLightDefaultValue(),
  };
}
