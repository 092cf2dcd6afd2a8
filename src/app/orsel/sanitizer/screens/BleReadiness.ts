import { AppWideController } from '@orsel/appwide/AppWideController';
import { requestBleConnectPermission } from '@orsel/cloud/permissions/PermissionUtils';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { askWhether } from '@orsel/framework/dialogs/askWhether';
import { bleStatePopup } from '@orsel/framework/dialogs/bleStatePopup';
import { strings } from '@orsel/i18n/strings';
import { device } from '@platform/device';
import { BleConstant as ble } from '../logic/BleConstant';
import { SanitizerLocalController } from '../logic/SanitizerLocalController';

/** Since then Android has a permission of its own for Bluetooth; before, it goes with the location. */
const ANDROID_12 = 31;

type Question = Parameters<typeof askWhether>[1];

const sanitizers = () => SanitizerLocalController.getInstance();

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
      await this.explainPermission();
      return false;
    }
    return (await this.hasPower()) && (await this.knowsLocation());
  }

  /** Whether the model's profile says how its sanitizers are found. Else the screen closes. */
  async canFind(profile: DeviceProfile | null | undefined): Promise<boolean> {
    if (profile?.advInfo) {
      return true;
    }
    await this.tellAndLeave({
      headerTitle: strings('common.tipTxt'),
      content: strings('sanitizerDeviceDetailPage.profileSourceLoadFail'),
    });
    return false;
  }

  private async explainPermission() {
    const content =
      device.apiLevel >= ANDROID_12
        ? strings('sanitizerDeviceDetailPage.getBlePermissionContent')
        : strings('sanitizerDeviceDetailPage.getLocationPermissionContent');
    if (await this.tellAndLeave({ content })) {
      await AppWideController.getInstance().openAppSettingView();
    }
  }

  private async hasPower(): Promise<boolean> {
    const state = await this.answerTo(sanitizers().getBleStatus());
    if (state === ble.BLUETOOTH_OPEN_SUCCESS) {
      return true;
    }
    const popup = state === undefined ? undefined : bleStatePopup({ state });
    if (!popup) {
      return false;
    }
    if (state !== ble.BLUETOOTH_NOT_OPEN) {
      await this.tell(popup);
      return false;
    }
    if (!(await this.ask(popup))) {
      return false;
    }
    if (isiOS()) {
      // The user switches it on there, and comes back some time.
      sanitizers().iosToBluetoothSettingPage();
      return false;
    }
    return (await this.answerTo(sanitizers().openAndroidBle())) ?? false;
  }

  /** Android finds nothing without. */
  private async knowsLocation(): Promise<boolean> {
    if (isiOS() || (await this.answerTo(sanitizers().gpsIsOpen()))) {
      return true;
    }
    const isWanted = await this.ask({
      content: strings('common.gpsNotSupportPopContent'),
      confirmBtnTxt: strings('common.bleNotOpenPopConfirmButtonTitle'),
    });
    return isWanted && ((await this.answerTo(sanitizers().oenGpsView())) ?? false);
  }

  /** Nothing after a failure, which the user is told. */
  private async answerTo<Data>(operation: Operation<Data>): Promise<Data | undefined> {
    await this.store.request(operation);
    return (await operation).data;
  }

  /** Not over another screen, to which the user has gone meanwhile. */
  private async ask(question: Question): Promise<boolean> {
    return !this.store.isLeft && (await askWhether(this.store.pageView, question));
  }

  private tell(news: Question): Promise<boolean> {
    return this.ask({ ...news, canBtnTxt: undefined });
  }

  private async tellAndLeave(news: Question): Promise<boolean> {
    const isRead = await this.tell(news);
    if (!this.store.isLeft) {
      this.store.pageView.goBack();
    }
    return isRead;
  }
}
