import { type AppWideController, appWide } from '@orsel/appwide/AppWideController';
import { requestBleAdvertisePermissionByCallback } from '@orsel/cloud/permissions/PermissionUtils';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { promptToOpenSettings } from '@orsel/framework/dialogs/promptToOpenSettings';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { strings } from '@orsel/i18n/strings';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';

/**
 * Lets locks find the phone, on a screen that waits for one. Whatever stands in the way the user reads,
 * and clears it or leaves. The screen's store ends it.
 */
export class PhoneAdvertising {
  constructor(
    private readonly store: BasePageStore,
    /** For whom the phone advertises, as things stand when it begins. */
    private readonly getAdvertisingArgs: () => Parameters<AppWideController['startAdvertising']>,
    /** The phone can be found now. */
    private readonly onStart?: () => void,
  ) {}

  /** Before the first start. */
  async requestPermission(): Promise<boolean> {
    const { store } = this;
    const showPermissionRationale = () =>
      store.pageView.showReqAuthPopup({
        title: strings('permissionMessage.bleConnect'),
        content: strings('permissionMessage.bleConnectContent'),
      });
    const isAllowed = await requestBleAdvertisePermissionByCallback(showPermissionRationale);
    if (!isAllowed && !store.isUnmounted) {
      this.promptToOpenSettings();
    }
    return isAllowed && !store.isUnmounted;
  }

  async start(): Promise<void> {
    const { data: result } = await appWide().startAdvertising(...this.getAdvertisingArgs());
    const { isUnmounted, appCurrentState } = this.store;
    if (isUnmounted || appCurrentState === 'background') {
      // In a pocket any lock could find it, with no time limit. On return the store begins anew.
      appWide().stopAdvertising();
    } else if (result === ble.BLUETOOTH_OPEN_SUCCESS_AND_START_AD) {
      this.onStart?.();
    } else {
      this.showStartError(result);
    }
  }

  /** Whether the phone may become a key although it keeps its keys less safely than others. */
  showInsecurePhoneDialog(onConfirm: () => void): void {
    this.store.pageView.showNotSupportSafeZoneDialog({
      canOnPress: this.leave,
      btnOnPress: onConfirm,
    });
  }

  /** `result`: nothing when the phone did not even answer. */
  private showStartError(result: number | undefined) {
    const { pageView } = this.store;
    if (result === undefined) {
      showPopupAndGoBack(pageView, strings('bondF8Lock.communicationErrorTitle'));
    } else if (result === ble.NOT_SUPPORT_SAFE_TRUST_ZONE_POPUPWINDOW) {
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

  /** The store hears when it is on. */
  private switchBluetoothOn() {
    return this.store.request(appWide().openAndroidBle(), {
      onSuccess: (isOn) => {
        if (!isOn) {
          this.leave();
        }
      },
    });
  }

  private promptToOpenSettings() {
    return promptToOpenSettings(
      this.store.pageView,
      strings('permissionMessage.noBleConnectPermissionPopContent'),
    );
  }

  private readonly leave = () => this.store.pageView.goBack();
}
