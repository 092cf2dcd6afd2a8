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
import type { NearbyLock } from './NearbyLock';

/** Milliseconds after which an iPhone's user may wonder why no lock comes. */
const FIRMWARE_HINT_DELAY_MS = 6000;
/** The first one that can go on advertising while a lock is connected. */
const ANDROID_8_API_LEVEL = 26;

/** The phone makes itself known, and a lock in management mode comes to it. */
export class BondF8LockPageStore extends ManagedLockStore {
  readonly name = 'BondF8LockPageStore';
  /** The model whose guide is shown. */
  @observableRef accessor guideProfile: DeviceProfile | undefined;
  @observable accessor showIOS13Alert = false;

  readonly lockLogin = new LockLogin(this, {
    noAnswer: strings('bondF8Lock.communicationErrorTitle'),
    disconnected: strings('bondF8Lock.disconnectTitle'),
    wrongPassword: strings('bondF8Lock.passwordErrorTitle'),
    tooManyPasswords: strings('bondF8Lock.passwordErrorLimitTitle'),
    cancel: strings('common.cancelTxt'),
    confirm: strings('common.confirmTxt'),
  });
  private readonly advertising = new PhoneAdvertising(this, () => [
    ble.BLE_ADVERTISING_BOND_MODE_BIND_F8,
    this.lockId,
    this.keyType,
  ]);
  /** The serial of the lock that is meant, or that has come. */
  private lockSn: string;
  private isConnected = false;
  /** The user has allowed it. */
  private isAdvertisingAllowed = false;

  constructor(private readonly params: NearbyLock) {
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
        // From now on for this lock alone.
        const mode = ble.BLE_ADVERTISING_BOND_MODE_BIND_F8_WITH_OUT_SERVER;
        appWide().startAdvertising(mode, this.lockId, this.keyType);
      }
    },
  };

  /** As it travels. */
  private get lockId(): string {
    return getNormalUidString(this.lockSn).slice(0, 12);
  }

  /** Which of the phone's keys the lock knows, or is to get. */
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
    this.begin();
  }

  override onAppStateChanged(): void {
    if (this.appStateActive) {
      this.advertise();
    } else if (this.appCurrentState === 'background' && !this.isConnected) {
      appWide().stopAdvertising();
    }
  }

  /** Above, the phone may have talked to another lock, and has stopped to advertise after that. */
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
    const reading = cards().getDeviceProfileByDeviceInfo(selectLockDetail);
    this.request(reading, { onSuccess, isUserInitiated: false });
  }

  private async begin() {
    if (!(await this.advertising.requestPermission())) {
      return;
    }
    if (isiOS()) {
      this.runAfter(this.lockSn ? 0 : FIRMWARE_HINT_DELAY_MS, () => {
        this.showIOS13Alert = true;
      });
    }
    const allow = () => {
      this.isAdvertisingAllowed = true;
      this.advertise();
    };
    // One that can't tell now tells as it begins.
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

  /** A lock has come. Its serial tells the model, whichever the user has chosen. */
  private handleLockConnected(lockSn: string) {
    this.isConnected = true;
    this.lockSn = lockSn;
    if (!lockSn) {
      return;
    }
    const { lockLogin } = this;
    // Without a network the phone's own copy will do: the cloud would be tried for seconds, in vain.
    const models: Operation<Catalogue | null> = this.isNetwork
      ? cards().getDevicesProfile()
      : loadCachedProfile(catalogueStorage, { key: '' }).then((data) => ({ data }));
    const reading = this.request(models, {
      onSuccess: (catalogue) => {
        const isOfModel = ({ SNPrefix = '' }: DeviceProfile) =>
          SNPrefix !== '' && lockSn.toUpperCase().startsWith(SNPrefix.toUpperCase());
        lockLogin.deviceProfile = catalogue?.find(isOfModel) ?? lockLogin.deviceProfile;
        // Where the phone has no network, the model that the user has chosen will do.
        if (catalogue?.length || lockLogin.deviceProfile) {
          lockLogin.readLockInfo();
        } else {
          this.showMissingProfile();
        }
      },
    });
    this.showLoadingWhile(reading, { onDismiss: lockLogin.leave });
  }

  private showMissingProfile() {
    this.lockLogin.fail({
      warnIcon: undefined,
      content: strings('selectDevicePage.resourceLoadFailPopContent'),
      confirmBtnTxt: strings('selectDevicePage.resourceLoadFailPopCancelButtonTitle'),
    });
  }

  /** Bluetooth is off. The user may switch it on again and wait for the lock. */
  private showDisconnected() {
    this.isConnected = false;
    const content = strings('bondF8Lock.disconnectTitle');
    showPopupAndGoBack(this.pageView, { warnIcon: timeOutIcon, content, cancelable: true });
  }
}
