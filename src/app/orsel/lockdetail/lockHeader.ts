import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { routeTable } from '@orsel/foundation/constants/routeTable';
import { detailHeader } from '@orsel/framework/detail/detailHeader';

/** What the screen of a lock is opened with. The screen itself adds the last two. */
export interface LockScreenParams {
  lockInfo: CardDeviceInfoModel;
  /** What the lock is called now. */
  name?: string;
  findLockInfo?: () => void;
}

/** The lock's name; with `hasInfo` also the way to all that is known of the lock. */
export function lockHeader({ lockInfo, name, findLockInfo }: LockScreenParams, hasInfo: boolean) {
  const info = {
    title: routeTable.lockInfo.title,
    open: () => findLockInfo?.(),
    hasNews: lockInfo.newVersion !== '',
  };
  return detailHeader({ name: name || lockInfo.name, info: hasInfo ? info : undefined });
}
