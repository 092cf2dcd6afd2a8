import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { mapOutcome } from '@orsel/foundation/results/mapOutcome';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';

/** Whether a General lock can be asked at once, and the user still waits for that. If not, they are told why. */
export async function checkLockReachable(
  store: BasePageStore,
  card: CardDeviceInfoModel,
): Promise<boolean> {
  const check = mapOutcome(generalLocks().checkKeepAlive(card), () => true);
  return !!(await store.showLoadingWhile(store.request(check))) && !store.hasUserLeft;
}
