import { appWide } from '@orsel/appwide/AppWideController';
import { requestBleAdvertisePermission } from '@orsel/cloud/permissions/PermissionUtils';
import { EventType } from '@orsel/foundation/constants/EventType';
import { Log } from '@orsel/foundation/log/Log';
import { saveLockTimeZone } from '@orsel/foundation/storage/lockTimeZone';
import { strings } from '@orsel/i18n/strings';
import { PeripheralBleConstant } from '@orsel/lockchannel/PeripheralBleConstant';
import { addAppStateListener } from '@platform/appState';
import { action, observable } from 'mobx';
import type { BasePageStore } from '../BasePageStore';
import { OverlaySlot } from '../overlay/OverlaySlot';
import { BleUnlockDialog } from './BleUnlockDialog';
import { BleUnlockStatus, HANDLE_TIME_S } from './BleUnlockStatus';

/** If the user doesn't touch the sensor of the lock within this time, the unlock ends. */
const TOUCH_TIMEOUT_MS = 12_000;

/**
 * An unlock over Bluetooth: the phone advertises, the user touches the lock, and the lock reports the result.
 * The dialog shows the progress.
 */
export class BleUnlock {
  @observable accessor status: BleUnlockStatus = BleUnlockStatus.NONE;
  refusalCode = 0;
  /** Seconds left to press the handle. */
  @observable accessor secondsLeft = HANDLE_TIME_S;

  private readonly dialog: OverlaySlot;
  private useKeyType: number | undefined;
  private lockSn: string | undefined;
  private stopTimer = () => {};

  constructor(private readonly store: BasePageStore) {
    this.dialog = new OverlaySlot(store);
    store.addListener(EventType.EVENT_TYPE_ON_BLE_UNLOCK_RESULT, (code) => this.handleResult(code));
    store.addCleanup(addAppStateListener(this.stopInBackground));
    store.addCleanup(() => {
      if (this.status === BleUnlockStatus.UNLOCKING) {
        // While the phone advertises, anybody could open the door by touching the lock.
        appWide().stopAdvertising();
      }
    });
  }

  /** `useKeyType`: where the phone stores its key for the lock, a `USE_LOCAL_KEY_TYPE`. */
  async start(useKeyType?: number, lockSn?: string): Promise<void> {
    Log('unlock over Bluetooth, key type -> ', useKeyType);
    this.useKeyType = useKeyType;
    this.lockSn = lockSn;
    const { store } = this;
    if (!(await requestBleAdvertisePermission())) {
      if (!store.isUnmounted) {
        this.offerSettings();
      }
      return;
    }
    if (store.isUnmounted) {
      return;
    }
    await store.request(appWide().startUnlockAdvertising(useKeyType), {
      onSuccess: (retCode) => {
        if (retCode === PeripheralBleConstant.BLUETOOTH_OPEN_SUCCESS_AND_START_AD) {
          this.startWaiting();
        } else if (retCode === PeripheralBleConstant.NOT_SUPPORT_SAFE_TRUST_ZONE_POPUPWINDOW) {
          // The phone has no secure key storage. It reports this only once, so the second start succeeds.
          store.pageView.showNotSupportSafeZoneDialog({
            canOnPress: () => undefined,
            btnOnPress: () => this.start(useKeyType, lockSn),
          });
        } else {
          store.pageView.showBLEStateDialog({
            state: retCode,
            // On iOS, this opens the Bluetooth settings.
            openBleConfirmOnPress: () => appWide().openAndroidBle(),
          });
        }
      },
    });
    if (this.status !== BleUnlockStatus.UNLOCKING) {
      // If the user has left or cancelled while advertising was starting, no timeout will stop the
      // advertising.
      appWide().stopAdvertising();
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
        appWide().openAppSettingView();
      },
    });
  }

  private startWaiting() {
    this.stopTimer();
    this.status = BleUnlockStatus.UNLOCKING;
    this.dialog.show(
      <BleUnlockDialog
        unlock={this}
        onClose={this.close}
        onRetry={() => this.start(this.useKeyType, this.lockSn)}
      />,
      this.close,
    );
    this.stopTimer = this.store.runAfter(TOUCH_TIMEOUT_MS, () =>
      this.finish(BleUnlockStatus.TIMED_OUT),
    );
    // The app may have gone into the background before the phone started to advertise.
    this.stopInBackground(this.store.appCurrentState);
  }

  /**
   * Stops advertising in the background: the timeout doesn't run there, so anybody could open the door by
   * touching the lock. Ignores the state "inactive", which the iOS control center and system dialogs cause.
   */
  private readonly stopInBackground = action((state: string) => {
    if (state === 'background' && this.status === BleUnlockStatus.UNLOCKING) {
      this.finish(BleUnlockStatus.TIMED_OUT);
    }
  });

  /** All open screens receive this event, but only one of them is waiting for it. */
  private handleResult(code: number) {
    if (this.status !== BleUnlockStatus.UNLOCKING) {
      return;
    }
    if (this.lockSn) {
      // The phone is near the lock now, so both are in the same time zone.
      saveLockTimeZone(this.lockSn);
    }
    if (code !== 0) {
      Log('the lock stays closed, code -> ', code);
      this.refusalCode = code;
      this.finish(BleUnlockStatus.FAILED);
      return;
    }
    this.finish(BleUnlockStatus.UNLOCKED);
    this.secondsLeft = HANDLE_TIME_S;
    this.stopTimer = this.store.countDown(HANDLE_TIME_S, (left) => {
      this.secondsLeft = left;
      if (left === 0) {
        this.close();
      }
    });
  }

  private finish(status: BleUnlockStatus) {
    this.stopTimer();
    appWide().stopAdvertising();
    this.status = status;
  }

  private readonly close = action(() => {
    this.stopTimer();
    if (this.status === BleUnlockStatus.UNLOCKING) {
      this.finish(BleUnlockStatus.NONE);
    }
    this.dialog.hide();
  });
}
