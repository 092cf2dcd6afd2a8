import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { routeTable } from '@orsel/foundation/constants/routeTable';
import { detailHeader } from '@orsel/framework/detail/detailHeader';

/** The lock's name; with `open` also the way to all that is known of the lock. */
export const lockHeader = ({ name, newVersion }: CardDeviceInfoModel, open?: () => void) =>
  detailHeader({
    name,
    info: open && { title: routeTable.lockInfo.title, open, hasNews: newVersion !== '' },
  });
