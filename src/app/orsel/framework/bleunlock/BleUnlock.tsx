import { AppWideController } from '@orsel/appwide/AppWideController';
import { requestBleAdvertisePermission } from '@orsel/cloud/permissions/PermissionUtils';
import { EventType } from '@orsel/foundation/constants/EventType';
import { Log } from '@orsel/foundation/log/Log';
import { strings } from '@orsel/i18n/strings';
import { PeripheralBleConstant } from '@orsel/lockchannel/PeripheralBleConstant';
import { action, observable } from 'mobx';
import type { BasePageStore } from '../BasePageStore';
import { OverlaySlot } from '../overlay/OverlaySlot';
import { BleUnlockDialog } from './BleUnlockDialog';
import { BleUnlockStatus } from './BleUnlockStatus';

/** Milliseconds in which the user finds the lock's sensor. */
const PATIENCE = 12_000;
/** Seconds for which an open lock lets its handle be pressed. */
const HANDLE_TIME = 5;

const phone = () => AppWideController.getInstance();

/**
 * An unlock over Bluetooth: the phone makes itself known, the user touches the lock, and the lock
 * says whether it opens. The dialog follows it all.
 */
export class BleUnlock {
  @observable accessor status: BleUnlockStatus = BleUnlockStatus.NONE;
  /** With which code the lock has refused. */
  refusal = 0;
  /** Seconds left to press the handle. */
  @observable accessor secondsLeft = HANDLE_TIME;

  private readonly dialog = new OverlaySlot();
  private useKeyType: number | undefined;
  private stopTimer = () => {};

  /** `onResult` hears whatever the lock says, before the user reads it. */
  constructor(
    private readonly store: BasePageStore,
    private readonly onResult?: (code: number) => void,
  ) {}

  /** Once the store's screen opens. */
  listen(): void {
    this.store.addListener(EventType.EVENT_TYPE_ON_BLE_UNLOCK_RESULT, (code) => this.take(code));
    this.store.untilUnmount(() => {
      if (this.status === BleUnlockStatus.UNLOCKING) {
        // A phone that goes on would open the door to whoever touches the lock.
        phone().stopAdvertising();
      }
      this.dialog.endWithScreen();
    });
  }

  /** `useKeyType`: which of the phone's keys the lock knows. */
  async start(useKeyType?: number): Promise<void> {
    Log('unlock over Bluetooth, key type -> ', useKeyType);
    this.useKeyType = useKeyType;
    const { store } = this;
    if (!(await requestBleAdvertisePermission())) {
      if (!store.hasEnded) {
        this.offerSettings();
      }
      return;
    }
    if (store.hasEnded) {
      return;
    }
    await store.request(phone().startUnlockAdvertising(useKeyType), (retCode) => {
      if (retCode === PeripheralBleConstant.BLUETOOTH_OPEN_SUCCESS_AND_START_AD) {
        this.wait();
      } else if (retCode === PeripheralBleConstant.NOT_SUPPORT_SAFE_TRUST_ZONE_POPUPWINDOW) {
        // The phone warns once, and then goes on with what it has.
        store.pageView.showNotSupportSafeZoneDialog({
          canOnPress: () => undefined,
          btnOnPress: () => this.start(useKeyType),
        });
      } else {
        store.pageView.showBLEStateDialog({
          state: retCode,
          openBleConfirmOnPress: () => phone().openAndroidBle(),
        });
      }
    });
    if (store.hasEnded) {
      phone().stopAdvertising();
    }
  }

  private offerSettings() {
    const { pageView } = this.store;
    pageView.showWarnPopup({
      content: strings('sanitizerBindResultPage.getBlePermissionContent'),
      cancelable: false,
      confirmBtnTxt: strings('common.confirmTxt'),
      confirmBtnOnPress: () => {
        pageView.goBack();
        phone().openAppSettingView();
      },
    });
  }

  /** The phone can be found now. */
  private wait() {
    this.stopTimer();
    this.status = BleUnlockStatus.UNLOCKING;
    this.dialog.show(
      <BleUnlockDialog
        unlock={this}
        onClose={this.close}
        onRetry={() => this.start(this.useKeyType)}
      />,
      this.close,
    );
    this.stopTimer = this.store.after(PATIENCE, () => this.end(BleUnlockStatus.TIMED_OUT));
  }

  /** `code`: 0 when the lock opens. Every open store hears it. */
  private take(code: number) {
    this.onResult?.(code);
    if (this.status !== BleUnlockStatus.UNLOCKING) {
      return;
    }
    if (code !== 0) {
      Log('the lock stays closed, code -> ', code);
      this.refusal = code;
      this.end(BleUnlockStatus.FAILED);
      return;
    }
    this.end(BleUnlockStatus.UNLOCKED);
    this.secondsLeft = HANDLE_TIME;
    this.stopTimer = this.store.countDown(HANDLE_TIME, (left) => {
      this.secondsLeft = left;
      if (left === 0) {
        this.close();
      }
    });
  }

  /** The phone can't be found any more. */
  private end(status: BleUnlockStatus) {
    this.stopTimer();
    phone().stopAdvertising();
    this.status = status;
  }

  private readonly close = action(() => {
    this.stopTimer();
    if (this.status === BleUnlockStatus.UNLOCKING) {
      this.end(BleUnlockStatus.NONE);
    }
    this.dialog.hide();
  });
}
