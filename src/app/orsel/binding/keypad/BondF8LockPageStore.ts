import { appWide } from '@orsel/appwide/AppWideController';
import { cards } from '@orsel/devices/CardController';
import type { Catalogue, DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { catalogue, loadKeptProfile } from '@orsel/devices/profiles/profileStorage';
import { EventType } from '@orsel/foundation/constants/EventType';
import { locks } from '@orsel/foundation/constants/locks';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { isAndroid, isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { getNormalUidString } from '@orsel/foundation/utils/StringUtils';
import { tellAndLeave } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { type LockReactions, ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { timeOutIcon } from '@orsel/framework/manage/timeOutIcon';
import { strings } from '@orsel/i18n/strings';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { device } from '@platform/device';
import { observable, observableRef } from 'mobx';
import { PhoneAdvertising } from '../PhoneAdvertising';
import { PasswordDialogue } from './LockLogin';
import type { LockAtDoor } from './NearbyLock';

/** Milliseconds after which an iPhone's user may wonder why no lock comes. */
const DOUBT = 6000;
/** The first one that can go on advertising while a lock is connected. */
const ANDROID_8 = 26;

/** The phone makes itself known, and a lock in management mode comes to it. */
export class BondF8LockPageStore extends ManagedLockStore {
  readonly name = 'BondF8LockPageStore';
  /** The model whose guide is shown. */
  @observableRef accessor guideOf: DeviceProfile | undefined;
  @observable accessor showIOS13Alert = false;

  readonly dialogue = new PasswordDialogue(this, {
    silent: strings('bondF8Lock.communicationErrorTitle'),
    gone: strings('bondF8Lock.disconnectTitle'),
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
  private mayAdvertise = false;

  constructor(private readonly wanted: LockAtDoor) {
    super();
    this.lockSn = wanted.lockSn ?? '';
    this.guideOf = wanted.deviceProfile;
  }

  protected override readonly lockMessages: LockReactions = {
    ...this.dialogue.reactions,
    [ble.BLE_P_CMD_ENTER_ADMIN_PWD_NOTI]: (lockSn) => this.welcome(lockSn),
    [ble.BLE_P_CMD_SYS_CONFIG_RET]: (lockInfo) => {
      this.dialogue.meet(lockInfo);
      if (lockInfo.initSet && (isiOS() || device.apiLevel >= ANDROID_8)) {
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
    return this.wanted.selectLockDetail?.useKeyType ?? locks.USE_LOCAL_KEY_TYPE.QEV;
  }

  override componentDidMount(): void {
    this.addListener(EventType.EVENT_TYPE_ON_BLE_CHANGE_STATE, (state) => {
      if (this.dialogue.isOver) {
        return;
      }
      if (state === ble.BLUETOOTH_STATE_CLOSE) {
        this.tellLost();
      } else {
        this.pageView.hidenWarnPopup();
        this.advertise();
      }
    });
    this.dialogue.open(this.wanted, { content: strings('bondF8Lock.exitTip') });
    this.findGuide();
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

  private findGuide() {
    const { deviceProfile, selectLockDetail } = this.wanted;
    if (deviceProfile || !selectLockDetail) {
      return;
    }
    const take = (profile: DeviceProfile | null) => {
      if (profile) {
        this.guideOf = profile;
        this.dialogue.deviceProfile = profile;
      } else {
        this.tellNoProfile();
      }
    };
    const reading = cards().getDeviceProfileByDeviceInfo(selectLockDetail);
    this.request(reading, { take, isAsked: false });
  }

  private async begin() {
    if (!(await this.advertising.isAllowed())) {
      return;
    }
    if (isiOS()) {
      this.after(this.lockSn ? 0 : DOUBT, () => {
        this.showIOS13Alert = true;
      });
    }
    const allow = () => {
      this.mayAdvertise = true;
      this.advertise();
    };
    // One that can't tell now tells as it begins.
    const { data: isSafe } = isAndroid() ? await appWide().checkSecurityHardware() : {};
    if (this.hasEnded) {
      return;
    }
    if (isSafe === false) {
      this.advertising.askToTrustPhone(allow);
    } else {
      allow();
    }
  }

  private advertise() {
    if (this.isInFront && this.mayAdvertise && !this.isConnected && !this.dialogue.isOver) {
      this.advertising.start();
    }
  }

  /** A lock has come. Its serial tells the model, whichever the user has chosen. */
  private welcome(lockSn: string) {
    this.isConnected = true;
    this.lockSn = lockSn;
    if (!lockSn) {
      return;
    }
    const { dialogue } = this;
    // Without a network the phone's own copy will do: the cloud would be tried for seconds, in vain.
    const models: Operation<Catalogue | null> = this.isNetwork
      ? cards().getDevicesProfile()
      : loadKeptProfile(catalogue, { key: '' }).then((data) => ({ data }));
    const reading = this.request(models, {
      take: (catalogue) => {
        const isOfModel = ({ SNPrefix = '' }: DeviceProfile) =>
          SNPrefix !== '' && lockSn.toUpperCase().startsWith(SNPrefix.toUpperCase());
        dialogue.deviceProfile = catalogue?.find(isOfModel) ?? dialogue.deviceProfile;
        // Where the phone has no network, the model that the user has chosen will do.
        if (catalogue?.length || dialogue.deviceProfile) {
          dialogue.askLock();
        } else {
          this.tellNoProfile();
        }
      },
    });
    this.whileLoading(reading, { onLeave: dialogue.leave });
  }

  private tellNoProfile() {
    this.dialogue.end({
      warnIcon: undefined,
      content: strings('selectDevicePage.resourceLoadFailPopContent'),
      confirmBtnTxt: strings('selectDevicePage.resourceLoadFailPopCancelButtonTitle'),
    });
  }

  /** Bluetooth is off. The user may switch it on again and wait for the lock. */
  private tellLost() {
    this.isConnected = false;
    const content = strings('bondF8Lock.disconnectTitle');
    tellAndLeave(this.pageView, { warnIcon: timeOutIcon, content, cancelable: true });
  }
}
