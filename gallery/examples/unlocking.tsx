import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import { BleUnlockDialog } from '@orsel/framework/bleunlock/BleUnlockDialog';
import { BleUnlockStatus } from '@orsel/framework/bleunlock/BleUnlockStatus';
import type { Examples } from '../Example';

const dialogWithStatus =
  (status: BleUnlockStatus): Examples[string] =>
  (screen) => {
    const close = () => screen.overlays.warnView.hide();
    const unlock = {
      status,
      secondsLeft: 5,
      refusalCode: BleErrorCode.BLE_CURRENT_PHONE_IS_FORBIDDEN,
    };
    screen.overlays.warnView.show(
      <BleUnlockDialog unlock={unlock} onClose={close} onRetry={close} />,
      close,
    );
  };

export const unlocking: Examples = {
  Opening: dialogWithStatus(BleUnlockStatus.UNLOCKING),
  Opened: dialogWithStatus(BleUnlockStatus.UNLOCKED),
  Refused: dialogWithStatus(BleUnlockStatus.FAILED),
  'Timed out': dialogWithStatus(BleUnlockStatus.TIMED_OUT),
};
