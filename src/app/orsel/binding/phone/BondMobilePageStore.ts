import { appWide } from '@orsel/appwide/AppWideController';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { EventType } from '@orsel/foundation/constants/EventType';
import { identity } from '@orsel/foundation/constants/identity';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { showMissingProfile } from '@orsel/framework/dialogs/showMissingProfile';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { Loadable } from '@orsel/framework/Loadable';
import { recordPhoneKeyUse } from '@orsel/framework/lock/recordPhoneKeyUse';
import { timeOutIcon } from '@orsel/framework/manage/timeOutIcon';
import { strings } from '@orsel/i18n/strings';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { actionBound, observable } from 'mobx';
import { PhoneAdvertising } from '../PhoneAdvertising';

const { QEV } = CONSTANT.USE_LOCAL_KEY_TYPE;

const CONNECT_TIMEOUT_MS = 30_000;
/** Maximum time between the connection and the lock's result. */
const BIND_TIMEOUT_MS = 120_000;

export class BondMobilePageStore extends BasePageStore {
  readonly name = 'BondMobilePageStore';
  @observable accessor state: 'waiting' | 'binding' | 'bound' | 'failed' = 'waiting';
  /** Reports the new key to the cloud, which then adds the lock to the account. */
  readonly cloudReport = new Loadable(this, () =>
    tolvinLocks().submitBondLockInfo(this.lockSn ?? ''),
  );
  /** Undefined until a lock connects. Empty for older locks, which don't send their serial number. */
  private lockSn: string | undefined;
  private stopTimer = () => {};
  private readonly advertising = new PhoneAdvertising(
    this,
    () => [
      this.deviceProfile?.DeviceModel === CONSTANT.DEVICE_PROFILE.DeviceModel.Tolvin_B3
        ? ble.BLE_ADVERTISING_BOND_MODE_BIND_B3
        : ble.BLE_ADVERTISING_BOND_MODE_BIND_D9,
      // No lock ID, so that any lock can connect.
      '',
      QEV,
    ],
    // Runs when the phone has started advertising.
    () => this.startTimer(CONNECT_TIMEOUT_MS, this.showTimeout),
  );
  private isAdvertisingAllowed = false;

  constructor(private readonly deviceProfile: DeviceProfile | undefined) {
    super();
    this.cloudReport.hasFailureView = true;
  }

  override async componentDidMount(): Promise<void> {
    this.addListener(EventType.EVENT_TYPE_ON_BLE_CHANGE_STATE, this.handleBluetoothState);
    this.addListener(EventType.EVENT_TYPE_ON_BOND_LOCK_CONNECTED, this.handleLockConnected);
    this.addListener(EventType.EVENT_TYPE_ON_BOND_LOCK_RESULT, this.handleResult);
    this.addCleanup(stopAdvertising);
    if (!this.deviceProfile) {
      showMissingProfile(this.pageView);
    } else if (await this.advertising.requestPermission()) {
      this.isAdvertisingAllowed = true;
      await this.advertising.start();
    }
  }

  private startTimer(delayMs: number, onTimeout: () => void) {
    this.stopTimer();
    this.stopTimer = this.runAfter(delayMs, onTimeout);
  }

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

  /** Timers pause in the background, so the phone would advertise there without a time limit. */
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
    // If another screen covers this one, `onReturn` restarts advertising when the user comes back.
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

  /** `result`: 0 if the lock has accepted the phone. */
  @actionBound private handleResult(result: number): void {
    this.stopTimer();
    stopAdvertising();
    this.state = result === 0 ? 'bound' : 'failed';
    const { lockSn } = this;
    if (result !== 0 || lockSn === undefined) {
      return;
    }
    // Older locks report the key themselves. For these locks, `load` only reloads the device list.
    this.cloudReport.load();
    if (lockSn) {
      // Shows the lock in the lock list again, which hides locks that have deleted this phone's key.
      tolvinLocks().resumeLocalLock(lockSn);
      recordPhoneKeyUse(
        { connectType: QEV, lockSn },
        identity.USER_ACTION.ACTION_KEY_FEATURE_ADD_LOCK,
      );
    }
  }

  @actionBound retry(): Promise<void> {
    this.state = 'waiting';
    return this.advertising.start();
  }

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
