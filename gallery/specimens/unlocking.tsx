import { BleUnlockDialog } from '@orsel/framework/bleunlock/BleUnlockDialog';
import { BleUnlockStatus } from '@orsel/framework/bleunlock/BleUnlockStatus';
import type { Specimens } from '../Specimen';

const face =
  (bleUnlockStatus: BleUnlockStatus): Specimens[string] =>
  (screen) => {
    const close = () => screen.hidenDialogView();
    const unlock = { bleUnlockStatus, bleUnlockTime: 5 };
    screen.overlays.bleUnlockView.show(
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
