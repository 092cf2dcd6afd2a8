import { type AppWideController, appWide } from '@orsel/appwide/AppWideController';
import { requestBleAdvertisePermissionByCallback } from '@orsel/cloud/permissions/PermissionUtils';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { offerSettings } from '@orsel/framework/dialogs/promptToOpenSettings';
import { tellAndLeave } from '@orsel/framework/dialogs/showPopupAndGoBack';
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
    private readonly advertised: () => Parameters<AppWideController['startAdvertising']>,
    /** The phone can be found now. */
    private readonly onStart?: () => void,
  ) {}

  /** Before the first start. */
  async isAllowed(): Promise<boolean> {
    const { store } = this;
    const explain = () =>
      store.pageView.showReqAuthPopup({
        title: strings('permissionMessage.bleConnect'),
        content: strings('permissionMessage.bleConnectContent'),
      });
    const isAllowed = await requestBleAdvertisePermissionByCallback(explain);
    if (!isAllowed && !store.hasEnded) {
      this.offerSettings();
    }
    return isAllowed && !store.hasEnded;
  }

  async start(): Promise<void> {
    const { data: result } = await appWide().startAdvertising(...this.advertised());
    const { hasEnded, appCurrentState } = this.store;
    if (hasEnded || appCurrentState === 'background') {
      // In a pocket any lock could find it, with no time limit. On return the store begins anew.
      appWide().stopAdvertising();
    } else if (result === ble.BLUETOOTH_OPEN_SUCCESS_AND_START_AD) {
      this.onStart?.();
    } else {
      this.tellWhyNot(result);
    }
  }

  /** Whether the phone may become a key although it keeps its keys less safely than others. */
  askToTrustPhone(goOn: () => void): void {
    this.store.pageView.showNotSupportSafeZoneDialog({ canOnPress: this.leave, btnOnPress: goOn });
  }

  /** `result`: nothing when the phone did not even answer. */
  private tellWhyNot(result: number | undefined) {
    const { pageView } = this.store;
    if (result === undefined) {
      tellAndLeave(pageView, strings('bondF8Lock.communicationErrorTitle'));
    } else if (result === ble.NOT_SUPPORT_SAFE_TRUST_ZONE_POPUPWINDOW) {
      this.askToTrustPhone(() => this.start());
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
      take: (isOn) => {
        if (!isOn) {
          this.leave();
        }
      },
    });
  }

  private offerSettings() {
    return offerSettings(
      this.store.pageView,
      strings('permissionMessage.noBleConnectPermissionPopContent'),
    );
  }

  private readonly leave = () => this.store.pageView.goBack();
}
