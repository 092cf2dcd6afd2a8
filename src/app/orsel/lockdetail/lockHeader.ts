import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { detailHeader } from '@orsel/framework/detail/detailHeader';
import { strings } from '@orsel/i18n/strings';

/** The lock's name; with `open` also the way to all that is known of the lock. */
export const lockHeader = ({ name, newVersion }: CardDeviceInfoModel, open?: () => void) =>
  detailHeader({
    name,
    info: open && {
      title: strings('sanitizerInfoPage.headerTitle'),
      open,
      hasUpdate: newVersion !== '',
    },
  });
