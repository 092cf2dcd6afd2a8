/*
 * One icon element shared by the idle countdown and the message that management has ended.
 */
import { Icon } from '@components/Icon';
import { COLOR } from '@orsel/foundation/constants/COLOR';

export const timeOutIcon = <Icon name="clockAlertOutline" size={50} color={COLOR.COLOR_E9BD06} />;
