import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';

/** Whether a General lock can be asked at once, and the user still waits for that. If not, they are told why. */
export async function isReachable(
  store: BasePageStore,
  card: CardDeviceInfoModel,
): Promise<boolean> {
  const check = generalLocks().checkKeepAlive(card);
  await store.whileLoading(store.request(check));
  return !store.isLeft && (await check).failure === undefined;
}
