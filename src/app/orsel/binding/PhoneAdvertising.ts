import { type AppWideController, appWide } from '@orsel/appwide/AppWideController';
import { requestBleAdvertisePermissionByCallback } from '@orsel/cloud/permissions/PermissionUtils';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { promptToOpenSettings } from '@orsel/framework/dialogs/promptToOpenSettings';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { strings } from '@orsel/i18n/strings';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';

/**
 * Starts Bluetooth advertising, so that a lock can find the phone. Shows popups for missing permissions or
 * disabled Bluetooth.
 * The store must stop advertising when its screen closes. It must call `start` again when the app comes back
 * from the background or Bluetooth is turned on.
 */
export class PhoneAdvertising {
  constructor(
    private readonly store: BasePageStore,
    /** Called at each start, because the expected lock may have changed. */
    private readonly getAdvertisingArgs: () => Parameters<AppWideController['startAdvertising']>,
    private readonly onStart?: () => void,
  ) {}

  /** Call `start` only if this returns true. */
  async requestPermission(): Promise<boolean> {
    const { store } = this;
    const showPermissionRationale = () =>
      store.pageView.showReqAuthPopup({
        title: strings('permissionMessage.bleConnect'),
        content: strings('permissionMessage.bleConnectContent'),
      });
    const isAllowed = await requestBleAdvertisePermissionByCallback(showPermissionRationale);
    if (!isAllowed && !store.isUnmounted) {
      this.showPermissionDenied();
    }
    return isAllowed && !store.isUnmounted;
  }

  async start(): Promise<void> {
    const { data: result } = await appWide().startAdvertising(...this.getAdvertisingArgs());
    const { isUnmounted, appCurrentState } = this.store;
    if (isUnmounted || appCurrentState === 'background') {
      // Otherwise a lock could still connect after the user has left.
      appWide().stopAdvertising();
    } else if (result === ble.BLUETOOTH_OPEN_SUCCESS_AND_START_AD) {
      this.onStart?.();
    } else {
      this.showStartError(result);
    }
  }

  /** Asks whether to continue on a phone without secure key storage. */
  showInsecurePhoneDialog(onConfirm: () => void): void {
    this.store.pageView.showNotSupportSafeZoneDialog({
      canOnPress: this.leave,
      btnOnPress: onConfirm,
    });
  }

  /** `result`: undefined if the native call failed. */
  private showStartError(result: number | undefined) {
    const { pageView } = this.store;
    if (result === undefined) {
      showPopupAndGoBack(pageView, strings('bondF8Lock.communicationErrorTitle'));
    } else if (result === ble.NOT_SUPPORT_SAFE_TRUST_ZONE_POPUPWINDOW) {
      // The phone reports this only once, so the second start succeeds.
      this.showInsecurePhoneDialog(() => this.start());
    } else {
      pageView.showBLEStateDialog({
        state: result,
        btnOnPress: this.leave,
        openBleCanOnPress: this.leave,
        openBleConfirmOnPress: () => this.switchBluetoothOn(),
      });
    }
  }

  /** When Bluetooth is on, the phone emits an event, and the store calls `start` again. */
  private switchBluetoothOn() {
    return this.store.request(appWide().openAndroidBle(), {
      onSuccess: (isOn) => {
        if (!isOn) {
          this.leave();
        }
      },
    });
  }

  private showPermissionDenied() {
    return promptToOpenSettings(
      this.store.pageView,
      strings('permissionMessage.noBleConnectPermissionPopContent'),
    );
  }

  private readonly leave = () => this.store.pageView.goBack();
}
