import { AppWideController } from '@orsel/appwide/AppWideController';
import { requestBleAdvertisePermissionByCallback } from '@orsel/cloud/permissions/PermissionUtils';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { strings } from '@orsel/i18n/strings';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';

const phone = () => AppWideController.getInstance();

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
    const { data: result } = await phone().startAdvertising(...this.advertised());
    if (this.store.hasEnded) {
      phone().stopAdvertising();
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
      pageView.showWarnPopup({
        content: strings('bondF8Lock.communicationErrorTitle'),
        cancelable: false,
        confirmBtnTxt: strings('common.confirmTxt'),
        confirmBtnOnPress: this.leave,
      });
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
    return this.store.request(phone().openAndroidBle(), (isOn) => {
      if (!isOn) {
        this.leave();
      }
    });
  }

  private offerSettings() {
    this.store.pageView.showWarnPopup({
      content: strings('permissionMessage.noBleConnectPermissionPopContent'),
      cancelable: false,
      canBtnTxt: strings('common.cancelTxt'),
      canBtnOnPress: this.leave,
      confirmBtnTxt: strings('common.confirmTxt'),
      confirmBtnOnPress: () => {
        this.leave();
        phone().openAppSettingView();
      },
    });
  }

  private readonly leave = () => this.store.pageView.goBack();
}
