import { requestBleAdvertisePermission } from '@orsel/cloud/permissions/PermissionUtils';
import { EventType } from '@orsel/foundation/constants/EventType';
import { Log } from '@orsel/foundation/log/Log';
import { strings } from '@orsel/i18n/strings';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';
import { action, observable } from 'mobx';
import type { BaseComponent } from '../BaseComponent';
import { BleUnlockStatus } from '../bleunlock/BleUnlockStatus';
import { StoreWithManageCountdowns } from './StoreWithManageCountdowns';

/** Milliseconds in which the user finds the lock's sensor. */
const PATIENCE = 12_000;
/** Seconds for which an open lock lets its handle be pressed. */
const HANDLE_TIME = 5;

const locks = () => LocalManagerController.getInstance();
const stopAdvertising = () => void locks().stopAdvertising(null);

/**
 * An unlock over Bluetooth: the phone makes itself known, the user touches the lock, and the lock
 * says whether it opens.
 */
export abstract class StoreWithBleUnlock<
  View extends BaseComponent = BaseComponent,
> extends StoreWithManageCountdowns<View> {
  @observable accessor bleUnlockStatus: BleUnlockStatus = BleUnlockStatus.NONE;
  /** Seconds left to press the handle. */
  @observable accessor bleUnlockTime = HANDLE_TIME;

  private stopBleUnlockTimer = () => {};

  override componentWillMount(options?: { requireNetInfo: boolean }): void {
    super.componentWillMount(options);
    this.addListener(EventType.EVENT_TYPE_ON_BLE_UNLOCK_RESULT, (code: number) =>
      this.onBleUnlockResult(code),
    );
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount();
    if (this.bleUnlockStatus === BleUnlockStatus.UNLOCKING) {
      // A phone that goes on would open the door to whoever touches the lock.
      stopAdvertising();
    }
  }

  /** `useKeyType`: which of the phone's keys the lock knows. */
  async onStartBleUnlock(useKeyType?: number): Promise<void> {
    Log('unlock over Bluetooth, key type -> ', useKeyType);
    if (!(await requestBleAdvertisePermission())) {
      this.pageView.showWarnPopup({
        content: strings('sanitizerBindResultPage.getBlePermissionContent'),
        cancelable: false,
        confirmBtnTxt: strings('common.confirmTxt'),
        confirmBtnOnPress: () => {
          this.pageView.goBack();
          locks().openAppSettingView(this);
        },
      });
    } else if (!this.hasEnded) {
      // What every store does with the result leads on to `showBleUnlockDialog`.
      await locks().startUnlockAdvertising(this, useKeyType);
      if (this.hasEnded) {
        stopAdvertising();
      }
    }
  }

  /** The phone can be found now. */
  showBleUnlockDialog(): void {
    this.stopBleUnlockTimer();
    this.bleUnlockStatus = BleUnlockStatus.UNLOCKING;
    this.pageView.showBleUnlockView();
    this.stopBleUnlockTimer = this.after(PATIENCE, () => {
      this.cancelBleUnlock(false);
      this.bleUnlockStatus = BleUnlockStatus.TIMED_OUT;
    });
  }

  /** `code`: what the lock says, 0 when it opens. Every open store hears it. */
  onBleUnlockResult(code: number): void {
    if (this.bleUnlockStatus !== BleUnlockStatus.UNLOCKING) {
      return;
    }
    this.cancelBleUnlock(false);
    if (code !== 0) {
      Log('the lock stays closed, code -> ', code);
      this.bleUnlockStatus = BleUnlockStatus.FAILED;
      return;
    }
    this.bleUnlockStatus = BleUnlockStatus.UNLOCKED;
    this.bleUnlockTime = HANDLE_TIME;
    this.stopBleUnlockTimer = this.countDown(HANDLE_TIME, (left) => {
      this.bleUnlockTime = left;
      if (left === 0) {
        this.cancelBleUnlockResult();
      }
    });
  }

  /** Ends the waiting; with `hide` the user has given up, and the dialog goes too. */
  @action cancelBleUnlock(hide = true): void {
    this.stopBleUnlockTimer();
    stopAdvertising();
    if (hide) {
      this.pageView.hidenDialogView();
      this.bleUnlockStatus = BleUnlockStatus.NONE;
    }
  }

  /** Closes the dialog when it has said how it went. */
  cancelBleUnlockResult(): void {
    this.stopBleUnlockTimer();
    this.pageView.hidenDialogView();
  }
}
