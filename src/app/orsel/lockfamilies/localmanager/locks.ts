import type { LockVersion } from '@orsel/cloud/api/answers/locks';
import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import { EventType } from '@orsel/foundation/constants/EventType';
import { locks } from '@orsel/foundation/constants/locks';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import type { CardDeviceInfoModel } from '@orsel/home/devices/CardDeviceInfoModel';
import { idsOf, type LockIds } from '../lockIds';

/** The lock goes from the account's list and stays what it is. */
export async function deleteLock(card: LockIds): Promise<string> {
  await OrselAPI.DELETE_LOCK(idsOf(card));
  AppEventBus.emit(EventType.EVENT_TYPE_ON_DELETE_DEVICE, {});
  return card.lockSn;
}

export async function setLockDisplayName(card: LockIds, displayName: string) {
  const answer = await OrselAPI.SET_LOCK_DISPLAY_NAME({ ...idsOf(card), displayName });
  AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE, true);
  return answer;
}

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
