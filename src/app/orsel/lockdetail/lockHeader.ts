import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { detailHeader } from '@orsel/framework/detail/detailHeader';
import { strings } from '@orsel/i18n/strings';

/** Header options with the lock's name. `open` adds a button for the lock's information. */
export const lockHeader = ({ name, newVersion }: CardDeviceInfoModel, open?: () => void) =>
  detailHeader({
    name,
    info: open && {
      // The text key is from another screen. The text is "Device Information".
      title: strings('sanitizerInfoPage.headerTitle'),
      open,
      hasUpdate: newVersion !== '',
    },
  });
