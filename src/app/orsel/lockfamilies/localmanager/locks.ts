import type { LockVersion } from '@orsel/cloud/api/answers/locks';
import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { locks } from '@orsel/foundation/constants/locks';
import { ApiException } from '@orsel/foundation/errors/ApiException';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { idsOf, type LockIds } from '../lockIds';

/** Takes a step to leave a lock. The answer to an earlier try may be lost: then it is taken already. */
export async function unlessLeft(step: () => Promise<unknown>): Promise<void> {
  try {
    await step();
  } catch (failure) {
    const isLeft =
      failure instanceof ApiException && failure.code === ApiException.ERROR_HTTP_USER_NOT_AUTH;
    if (!isLeft) {
      throw failure;
    }
  }
}

/** The lock goes from the account's list and stays what it is. */
export async function deleteLock(card: LockIds): Promise<string> {
  await unlessLeft(() => OrselAPI.DELETE_LOCK(idsOf(card)));
  AppEventBus.emit(EventType.EVENT_TYPE_ON_DELETE_DEVICE);
  return card.lockSn;
}

export async function setLockDisplayName(card: LockIds, displayName: string) {
  const answer = await OrselAPI.SET_LOCK_DISPLAY_NAME({ ...idsOf(card), displayName });
  AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE);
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
