import { ANDROID_12, requestBleConnectPermission } from '@orsel/cloud/permissions/PermissionUtils';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { EventType } from '@orsel/foundation/constants/EventType';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { bleStatePopup } from '@orsel/framework/dialogs/bleStatePopup';
import { confirm } from '@orsel/framework/dialogs/confirm';
import { promptToOpenSettings } from '@orsel/framework/dialogs/promptToOpenSettings';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { strings } from '@orsel/i18n/strings';
import { device } from '@platform/device';
import { BleConstant as ble } from '../logic/BleConstant';
import { sanitizers } from '../logic/SanitizerLocalController';

type ConfirmOptions = Parameters<typeof confirm>[1];

/**
 * Prepares the phone for finding sanitizers. Asks the user for permission, and to turn on Bluetooth and the
 * location services.
 */
export class BleReadiness {
  constructor(private readonly store: BasePageStore) {}

  /**
   * Resolves to true if the phone can scan. Otherwise, the user already knows the reason. A missing
   * permission also closes the screen.
   */
  async ensure(): Promise<boolean> {
    if (!(await requestBleConnectPermission())) {
      await this.promptForPermission();
      return false;
    }
    return (await this.ensureBluetoothOn()) && (await this.ensureLocationOn());
  }

  checkBleIdentifiersOrGoBack(profile: DeviceProfile | null | undefined): boolean {
    if (profile?.advInfo) {
      return true;
    }
    showPopupAndGoBack(this.store.pageView, {
      headerTitle: strings('common.tipTxt'),
      content: strings('sanitizerDeviceDetailPage.profileSourceLoadFail'),
    });
    return false;
  }

  private promptForPermission() {
    return promptToOpenSettings(
      this.store.pageView,
      device.apiLevel >= ANDROID_12
        ? strings('sanitizerDeviceDetailPage.getBlePermissionContent')
        : strings('sanitizerDeviceDetailPage.getLocationPermissionContent'),
    );
  }

  private async ensureBluetoothOn(): Promise<boolean> {
    const state = await this.store.request(sanitizers().getBleStatus());
    if (state === ble.BLUETOOTH_OPEN_SUCCESS) {
      return true;
    }
    const popup = state === undefined ? undefined : bleStatePopup({ state });
    if (!popup) {
      // `getBleStatus` has failed, and `request` has already shown the error.
      return false;
    }
    if (state !== ble.BLUETOOTH_NOT_OPEN) {
      // Bluetooth is unsupported or not allowed. The popup only explains this, so it needs no cancel button.
      await this.confirm({ ...popup, canBtnTxt: undefined });
      return false;
    }
    const answer = await this.promptForBluetooth(popup);
    if (answer !== 'yes') {
      return answer === 'done';
    }
    if (isiOS()) {
      // This opens the settings app, so the method can't wait until Bluetooth is on.
      sanitizers().iosToBluetoothSettingPage();
      return false;
    }
    return (await this.store.request(sanitizers().openAndroidBle())) ?? false;
  }

  /**
   * `done` means that the user has turned on Bluetooth outside the app, for example in the quick settings.
   */
  private async promptForBluetooth(options: ConfirmOptions): Promise<'yes' | 'no' | 'done'> {
    const { store } = this;
    let isOn = false;
    const stopListening = store.addListener(EventType.EVENT_TYPE_ON_BLE_CONNECT_STATE, (state) => {
      if (state === ble.BLE_ON) {
        isOn = true;
        store.pageView.hidenWarnPopup();
      }
    });
    const isConfirmed = await this.confirm(options);
    stopListening();
    return isOn ? 'done' : isConfirmed ? 'yes' : 'no';
  }

  /** Android requires the location services for scanning. */
  private async ensureLocationOn(): Promise<boolean> {
    if (isiOS() || (await this.store.request(sanitizers().gpsIsOpen()))) {
      return true;
    }
    const isConfirmed = await this.confirm({
      content: strings('common.gpsNotSupportPopContent'),
      confirmBtnTxt: strings('common.bleNotOpenPopConfirmButtonTitle'),
    });
    return isConfirmed && ((await this.store.request(sanitizers().oenGpsView())) ?? false);
  }

  private async confirm(options: ConfirmOptions): Promise<boolean> {
    return !this.store.hasUserLeft && (await confirm(this.store.pageView, options));
  }
}
