import { Icon } from '@components/Icon';
import { COLOR } from '@orsel/foundation/constants/COLOR';

/** For popups about a lost or expiring connection. */
export const timeOutIcon = <Icon name="clockAlertOutline" size={50} color={COLOR.COLOR_E9BD06} />;
