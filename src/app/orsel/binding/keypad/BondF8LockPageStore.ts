import { appWide } from '@orsel/appwide/AppWideController';
import { cards } from '@orsel/devices/CardController';
import type { Catalogue, DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { catalogueStorage, loadCachedProfile } from '@orsel/devices/profiles/profileStorage';
import { EventType } from '@orsel/foundation/constants/EventType';
import { locks } from '@orsel/foundation/constants/locks';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { isAndroid, isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { getNormalUidString } from '@orsel/foundation/utils/StringUtils';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import {
  type LockMessageHandlers,
  ManagedLockStore,
} from '@orsel/framework/manage/ManagedLockStore';
import { timeOutIcon } from '@orsel/framework/manage/timeOutIcon';
import { strings } from '@orsel/i18n/strings';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { device } from '@platform/device';
import { observable, observableRef } from 'mobx';
import { PhoneAdvertising } from '../PhoneAdvertising';
import { LockLogin } from './LockLogin';
import type { NearbyLockParams } from './NearbyLockParams';

/** Delay before an iPhone shows why locks with old firmware can't connect. */
const FIRMWARE_NOTES_DELAY_MS = 6000;
const ANDROID_8_API_LEVEL = 26;

/** Advertises the phone over Bluetooth until a lock in management mode connects. */
export class BondF8LockPageStore extends ManagedLockStore {
  readonly name = 'BondF8LockPageStore';
  /** The chosen model, for the guide. The connected lock may be of another model. */
  @observableRef accessor guideProfile: DeviceProfile | undefined;
  /** True while the firmware notes are shown, on any version of iOS. */
  @observable accessor showIOS13Alert = false;

  readonly lockLogin = new LockLogin(this, {
    noAnswer: strings('bondF8Lock.communicationErrorTitle'),
    disconnected: strings('bondF8Lock.disconnectTitle'),
    wrongPassword: strings('bondF8Lock.passwordErrorTitle'),
    tooManyAttempts: strings('bondF8Lock.passwordErrorLimitTitle'),
    cancel: strings('common.cancelTxt'),
    confirm: strings('common.confirmTxt'),
  });
  private readonly advertising = new PhoneAdvertising(this, () => [
    ble.BLE_ADVERTISING_BOND_MODE_BIND_F8,
    this.lockId,
    this.keyType,
  ]);
  /** Serial number of the expected or connected lock. Empty if any lock may connect. */
  private lockSn: string;
  private isConnected = false;
  /**
   * True after the user has granted the permission and, on a phone without secure key storage, accepted the
   * risk.
   */
  private isAdvertisingAllowed = false;

  constructor(private readonly params: NearbyLockParams) {
    super();
    this.lockSn = params.lockSn ?? '';
    this.guideProfile = params.deviceProfile;
  }

  protected override readonly lockMessageHandlers: LockMessageHandlers = {
    ...this.lockLogin.messageHandlers,
    [ble.BLE_P_CMD_ENTER_ADMIN_PWD_NOTI]: (lockSn) => this.handleLockConnected(lockSn),
    [ble.BLE_P_CMD_SYS_CONFIG_RET]: (lockInfo) => {
      this.lockLogin.handleLockInfo(lockInfo);
      if (lockInfo.initSet && (isiOS() || device.apiLevel >= ANDROID_8_API_LEVEL)) {
        // Lets this lock connect again if the connection breaks. In this mode, other locks can't connect.
        const mode = ble.BLE_ADVERTISING_BOND_MODE_BIND_F8_WITH_OUT_SERVER;
        appWide().startAdvertising(mode, this.lockId, this.keyType);
      }
    },
  };

  /** The part of the serial number that the phone advertises. */
  private get lockId(): string {
    return getNormalUidString(this.lockSn).slice(0, 12);
  }

  private get keyType(): number {
    return this.params.selectLockDetail?.useKeyType ?? locks.USE_LOCAL_KEY_TYPE.QEV;
  }

  override componentDidMount(): void {
    this.addListener(EventType.EVENT_TYPE_ON_BLE_CHANGE_STATE, (state) => {
      if (this.lockLogin.isFinished) {
        return;
      }
      if (state === ble.BLUETOOTH_STATE_CLOSE) {
        this.showDisconnected();
      } else {
        this.pageView.hidenWarnPopup();
        this.advertise();
      }
    });
    this.lockLogin.start(this.params, { content: strings('bondF8Lock.exitTip') });
    this.loadGuideProfile();
    this.prepareAdvertising();
  }

  override onAppStateChanged(): void {
    if (this.appStateActive) {
      this.advertise();
    } else if (this.appCurrentState === 'background' && !this.isConnected) {
      appWide().stopAdvertising();
    }
  }

  /** Restarts advertising, which another screen may have stopped. */
  override onReturn(): void {
    this.advertise();
  }

  private loadGuideProfile() {
    const { deviceProfile, selectLockDetail } = this.params;
    if (deviceProfile || !selectLockDetail) {
      return;
    }
    const onSuccess = (profile: DeviceProfile | null) => {
      if (profile) {
        this.guideProfile = profile;
        this.lockLogin.deviceProfile = profile;
      } else {
        this.showMissingProfile();
      }
    };
    const request = cards().getDeviceProfileByDeviceInfo(selectLockDetail);
    this.request(request, { onSuccess, isBackground: true });
  }

  private async prepareAdvertising() {
    if (!(await this.advertising.requestPermission())) {
      return;
    }
    if (isiOS()) {
      this.runAfter(this.lockSn ? 0 : FIRMWARE_NOTES_DELAY_MS, () => {
        this.showIOS13Alert = true;
      });
    }
    const allow = () => {
      this.isAdvertisingAllowed = true;
      this.advertise();
    };
    // `isSafe` is undefined if the check gives no result. `startAdvertising` then detects an insecure phone.
    const { data: isSafe } = isAndroid() ? await appWide().checkSecurityHardware() : {};
    if (this.isUnmounted) {
      return;
    }
    if (isSafe === false) {
      this.advertising.showInsecurePhoneDialog(allow);
    } else {
      allow();
    }
  }

  private advertise() {
    if (
      this.isFocused &&
      this.isAdvertisingAllowed &&
      !this.isConnected &&
      !this.lockLogin.isFinished
    ) {
      this.advertising.start();
    }
  }

  /** Determines the model from the serial number, because the user may have chosen another model. */
  private handleLockConnected(lockSn: string) {
    this.isConnected = true;
    this.lockSn = lockSn;
    if (!lockSn) {
      // The message was too short to contain a serial number.
      return;
    }
    const { lockLogin } = this;
    // Offline, reads the cached catalogue at once instead of waiting for a timeout.
    const models: Operation<Catalogue | null> = this.isNetwork
      ? cards().getDevicesProfile()
      : loadCachedProfile(catalogueStorage, { key: '' }).then((data) => ({ data }));
    const request = this.request(models, {
      onSuccess: (catalogue) => {
        const isOfModel = ({ SNPrefix = '' }: DeviceProfile) =>
          SNPrefix !== '' && lockSn.toUpperCase().startsWith(SNPrefix.toUpperCase());
        lockLogin.deviceProfile = catalogue?.find(isOfModel) ?? lockLogin.deviceProfile;
        if (catalogue?.length || lockLogin.deviceProfile) {
          lockLogin.readLockInfo();
        } else {
          this.showMissingProfile();
        }
      },
    });
    this.showLoadingWhile(request, { onDismiss: lockLogin.leave });
  }

  private showMissingProfile() {
    this.lockLogin.fail({
      warnIcon: undefined,
      content: strings('selectDevicePage.resourceLoadFailPopContent'),
      confirmBtnTxt: strings('selectDevicePage.resourceLoadFailPopCancelButtonTitle'),
    });
  }

  /**
   * The popup's button closes the screen. The back key only closes the popup, so that the user can turn
   * Bluetooth on and try again.
   */
  private showDisconnected() {
    this.isConnected = false;
    const content = strings('bondF8Lock.disconnectTitle');
    showPopupAndGoBack(this.pageView, { warnIcon: timeOutIcon, content, cancelable: true });
  }
}
