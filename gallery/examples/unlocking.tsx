import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import { BleUnlockDialog } from '@orsel/framework/bleunlock/BleUnlockDialog';
import { BleUnlockStatus } from '@orsel/framework/bleunlock/BleUnlockStatus';
import type { Specimens } from '../Example';

const face =
  (status: BleUnlockStatus): Specimens[string] =>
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

export const unlocking: Specimens = {
  Opening: face(BleUnlockStatus.UNLOCKING),
  Opened: face(BleUnlockStatus.UNLOCKED),
  Refused: face(BleUnlockStatus.FAILED),
  'Nobody came': face(BleUnlockStatus.TIMED_OUT),
};
