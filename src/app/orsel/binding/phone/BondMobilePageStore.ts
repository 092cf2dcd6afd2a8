import { appWide } from '@orsel/appwide/AppWideController';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { EventType } from '@orsel/foundation/constants/EventType';
import { identity } from '@orsel/foundation/constants/identity';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { showMissingProfile } from '@orsel/framework/dialogs/showMissingProfile';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { Loadable } from '@orsel/framework/Loadable';
import { reportKeyUse } from '@orsel/framework/lock/reportKeyUse';
import { timeOutIcon } from '@orsel/framework/manage/timeOutIcon';
import { strings } from '@orsel/i18n/strings';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { actionBound, observable } from 'mobx';
import { PhoneAdvertising } from '../PhoneAdvertising';

const { QEV } = CONSTANT.USE_LOCAL_KEY_TYPE;

/** Milliseconds in which the lock finds the phone. */
const CONNECT_TIMEOUT_MS = 30_000;
/** Milliseconds in which it then says whether it takes it. */
const BIND_TIMEOUT_MS = 120_000;

export class BondMobilePageStore extends BasePageStore {
  readonly name = 'BondMobilePageStore';
  @observable accessor state: 'waiting' | 'binding' | 'bound' | 'failed' = 'waiting';
  /** The account lists the lock once the cloud knows that this phone opens it. */
  readonly cloudReport = new Loadable(this, () =>
    tolvinLocks().submitBondLockInfo(this.lockSn ?? ''),
  );
  /** Nothing before a lock has connected. Older ones don't tell theirs: it is empty. */
  private lockSn: string | undefined;
  private stopTimer = () => {};
  private readonly advertising = new PhoneAdvertising(
    this,
    () => [
      this.deviceProfile?.DeviceModel === CONSTANT.DEVICE_PROFILE.DeviceModel.Tolvin_B3
        ? ble.BLE_ADVERTISING_BOND_MODE_BIND_B3
        : ble.BLE_ADVERTISING_BOND_MODE_BIND_D9,
      '',
      QEV,
    ],
    () => this.startTimer(CONNECT_TIMEOUT_MS, this.showTimeout),
  );
  /** The user has allowed it. */
  private isAdvertisingAllowed = false;

  constructor(private readonly deviceProfile: DeviceProfile | undefined) {
    super();
    // The screen shows how it stands.
    this.cloudReport.hasView = true;
  }

  override async componentDidMount(): Promise<void> {
    this.addListener(EventType.EVENT_TYPE_ON_BLE_CHANGE_STATE, this.handleBluetoothState);
    this.addListener(EventType.EVENT_TYPE_ON_BOND_LOCK_CONNECTED, this.handleLockConnected);
    this.addListener(EventType.EVENT_TYPE_ON_BOND_LOCK_RESULT, this.handleResult);
    this.untilUnmount(stopAdvertising);
    if (!this.deviceProfile) {
      showMissingProfile(this.pageView);
    } else if (await this.advertising.requestPermission()) {
      this.isAdvertisingAllowed = true;
      await this.advertising.start();
    }
  }

  private startTimer(delayMs: number, work: () => void) {
    this.stopTimer();
    this.stopTimer = this.runAfter(delayMs, work);
  }

  /** Nobody was at the lock while somebody rang elsewhere: it gets its time anew. */
  override onReturn(): void {
    if (this.state === 'waiting' && !this.pageView.overlays.warnView.isOpen) {
      this.retry();
    }
  }

  override onAppStateChanged(): void {
    if (this.isVisible && this.isAdvertisingAllowed) {
      this.onReturn();
    }
    this.pauseInBackground();
  }

  /** There no time limit runs, and any lock could take the phone for its key. */
  private pauseInBackground() {
    if (
      this.appCurrentState === 'background' &&
      this.isAdvertisingAllowed &&
      this.state === 'waiting'
    ) {
      this.stopTimer();
      stopAdvertising();
    }
  }

  @actionBound private showTimeout() {
    stopAdvertising();
    if (this.isFocused) {
      this.showError(strings('bondMobile.connectTimeoutTitle'));
    }
  }

  private showError(content: string) {
    const confirmBtnTxt = strings('bondMobile.confirmTitle');
    showPopupAndGoBack(this.pageView, { warnIcon: timeOutIcon, content, confirmBtnTxt });
  }

  @actionBound private handleLockConnected(lockSn: string): void {
    this.lockSn = lockSn;
    this.state = 'binding';
    this.startTimer(BIND_TIMEOUT_MS, () => this.handleResult(1));
  }

  /** `result`: 0 when the lock has taken the phone. */
  @actionBound private handleResult(result: number): void {
    this.stopTimer();
    stopAdvertising();
    this.state = result === 0 ? 'bound' : 'failed';
    const { lockSn } = this;
    if (result !== 0 || lockSn === undefined) {
      return;
    }
    this.cloudReport.load();
    if (lockSn) {
      tolvinLocks().resumeLocalLock(lockSn);
      reportKeyUse({ connectType: QEV, lockSn }, identity.USER_ACTION.ACTION_KEY_FEATURE_ADD_LOCK);
    }
  }

  @actionBound retry(): Promise<void> {
    this.state = 'waiting';
    return this.advertising.start();
  }

  /** Once the lock has decided, it needs the phone no more. */
  @actionBound private handleBluetoothState(state: string) {
    if (this.state === 'bound' || this.state === 'failed') {
      return;
    }
    if (state === ble.BLUETOOTH_STATE_OPEN) {
      this.pageView.hidenWarnPopup();
      this.retry();
    } else {
      this.stopTimer();
      this.showError(strings('bondMobile.disconnectTitle'));
    }
  }
}

const stopAdvertising = () => {
  appWide().stopAdvertising();
};
