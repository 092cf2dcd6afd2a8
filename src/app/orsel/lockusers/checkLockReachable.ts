import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { given } from '@orsel/foundation/results/mapOutcome';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';

/** Whether a General lock can be asked at once, and the user still waits for that. If not, they are told why. */
export async function isReachable(
  store: BasePageStore,
  card: CardDeviceInfoModel,
): Promise<boolean> {
  const check = given(generalLocks().checkKeepAlive(card), () => true);
  return !!(await store.whileLoading(store.request(check))) && !store.isLeft;
}
