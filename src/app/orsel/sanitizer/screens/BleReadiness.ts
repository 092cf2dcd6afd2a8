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

type Question = Parameters<typeof confirm>[1];

/**
 * Brings the phone to where it can look for sanitizers. What is in the way the user is asked to clear:
 * a permission, Bluetooth, the location services.
 */
export class BleReadiness {
  constructor(private readonly store: BasePageStore) {}

  /**
   * False when the phone can't look for them: the user knows why, or has said no. Where only the phone's
   * settings or another profile help, the screen closes too.
   */
  async ensure(): Promise<boolean> {
    if (!(await requestBleConnectPermission())) {
      await this.promptForPermission();
      return false;
    }
    return (await this.ensureBluetoothOn()) && (await this.ensureLocationOn());
  }

  /** Whether the model's profile says how its sanitizers are found. Else the screen closes. */
  checkProfile(profile: DeviceProfile | null | undefined): boolean {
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
      return false;
    }
    if (state !== ble.BLUETOOTH_NOT_OPEN) {
      await this.confirm({ ...popup, canBtnTxt: undefined });
      return false;
    }
    const answer = await this.promptForBluetooth(popup);
    if (answer !== 'yes') {
      return answer === 'done';
    }
    if (isiOS()) {
      // The user switches it on there, and comes back some time.
      sanitizers().iosToBluetoothSettingPage();
      return false;
    }
    return (await this.store.request(sanitizers().openAndroidBle())) ?? false;
  }

  /** "done": the user has switched it on by themselves, from the edge of the phone's screen for one. */
  private async promptForBluetooth(question: Question): Promise<'yes' | 'no' | 'done'> {
    const { store } = this;
    let isOn = false;
    const stopListening = store.addListener(EventType.EVENT_TYPE_ON_BLE_CONNECT_STATE, (link) => {
      if (link === ble.BLE_ON) {
        isOn = true;
        store.pageView.hidenWarnPopup();
      }
    });
    const isConfirmed = await this.confirm(question);
    stopListening();
    return isOn ? 'done' : isConfirmed ? 'yes' : 'no';
  }

  /** Android finds nothing without. */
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

  /** Not over another screen, to which the user has gone meanwhile. */
  private async confirm(question: Question): Promise<boolean> {
    return !this.store.hasUserLeft && (await confirm(this.store.pageView, question));
  }
}
