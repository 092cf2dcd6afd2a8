import { Icon } from '@components/Icon';
import { COLOR } from '@orsel/foundation/constants/COLOR';

/** In pop-ups that say that a device is, or will be, lost. */
export const timeOutIcon = <Icon name="clockAlertOutline" size={50} color={COLOR.COLOR_E9BD06} />;
