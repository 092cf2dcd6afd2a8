import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { mapOutcome } from '@orsel/foundation/results/mapOutcome';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';

/**
 * Returns whether a General lock is online and ready for commands. If not, shows the reason. Also false if
 * the user has left or cancelled.
 */
export async function checkLockReachable(
  store: BasePageStore,
  card: CardDeviceInfoModel,
): Promise<boolean> {
  const check = mapOutcome(generalLocks().checkKeepAlive(card), () => true);
  return !!(await store.showLoadingWhile(store.request(check))) && !store.hasUserLeft;
}
