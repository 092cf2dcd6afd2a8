import type { CardDeviceInfoModel } from '@orsel/home/devices/CardDeviceInfoModel';
import { BleUnlockDialog } from '../bleunlock/BleUnlockDialog';
import { BleUnlockStatus } from '../bleunlock/BleUnlockStatus';
import type { ScreenCoreProps } from './ScreenCore';
import { ScreenWithManagementFrame } from './ScreenWithManagementFrame';

/** The dialog that follows an unlock over Bluetooth. */
export abstract class ScreenWithBleUnlock<
  Props extends ScreenCoreProps,
> extends ScreenWithManagementFrame<Props> {
  /** The phone's key that was asked for last. */
  private bleUnLockuseKeyType: number | undefined;

  startBleUnlock({ useKeyType }: Pick<CardDeviceInfoModel, 'useKeyType'>): void {
    this.bleUnLockuseKeyType = useKeyType;
    this.basePageStore.onStartBleUnlock(useKeyType);
  }

  /** Shows how far the store has come, and follows it. */
  showBleUnlockView(): void {
    this.overlays.bleUnlockView.show(
      <BleUnlockDialog
        unlock={this.basePageStore}
        onClose={this.closeBleUnlock}
        onRetry={() => this.basePageStore.onStartBleUnlock(this.bleUnLockuseKeyType)}
      />,
      this.closeBleUnlock,
    );
  }

  hidenDialogView(): void {
    this.overlays.bleUnlockView.hide();
  }

  private closeBleUnlock = () => {
    if (this.basePageStore.bleUnlockStatus === BleUnlockStatus.UNLOCKING) {
      this.basePageStore.cancelBleUnlock();
    } else {
      this.basePageStore.cancelBleUnlockResult();
    }
  };
}
