import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import type { ManagedSanitizerStore } from '@orsel/framework/manage/ManagedSanitizerStore';
import { whenReconnected } from '@orsel/framework/whenReconnected';
import { strings } from '@orsel/i18n/strings';
import { action, actionBound, observable, reaction, runInAction } from 'mobx';
import { BleConstant as ble } from '../../../logic/BleConstant';
import type { SystemInfo } from '../../../logic/records/SystemInfo';
import { sanitizers } from '../../../logic/SanitizerLocalController';
import { BleConnection } from './BleConnection';
import { CloudConnection } from './CloudConnection';
import { confirmRetry } from './unreachablePopup';

// `CONNECTED` means that the sanitizer is on and connected over Bluetooth, `POWER_ON` that it is on and
// connected through the cloud.
const { NO_CONNECT, CONNECTING, CONNECTED, POWER_OFF, BOOTING, SHUTTING_DOWN, POWER_ON } =
  ble.DEVICE_STATE;

/** Milliseconds until the screen shows that it is waiting for a status. Remote answers are usually faster. */
const STATUS_GRACE_MS = 1000;

/**
 * Keeps a sanitizer connected while its screen is open. Connects over Bluetooth and through the cloud at the
 * same time, and switches between them without a message.
 */
export class Connection {
  /** One of the `DEVICE_STATE` constants, which combine connection and power. */
  @observable accessor state: number = NO_CONNECT;
  readonly cloud: CloudConnection;
  private readonly bluetooth: BleConnection;
  /** True if `resume` should reconnect, for example after a failure while the screen was hidden. */
  private shouldReconnect = false;
  private statusRequest: Promise<unknown> | undefined;

  constructor(
    private readonly store: ManagedSanitizerStore,
    private readonly card: CardDeviceInfoModel,
    profile: DeviceProfile,
  ) {
    this.cloud = new CloudConnection(store, card);
    this.bluetooth = new BleConnection(store, card, profile, {
      onOpen: () => {
        this.getStatus();
        // The app may have moved to the background in the meantime.
        this.disconnectInBackground();
      },
      onLost: (connectionState) => this.onLost(connectionState),
      onBluetoothOn: () => {
        this.shouldReconnect = true;
        this.resume();
      },
    });
  }

  /** True if the sanitizer accepts commands and its status is up to date. */
  get isLive(): boolean {
    return this.state === CONNECTED || this.state === POWER_ON;
  }

  get isOverBle(): boolean {
    // When the cloud takes over from Bluetooth, `state` is still `CONNECTED` at first.
    return this.state === CONNECTED && sanitizers().getIsBluetoothMode();
  }

  listen(): void {
    const { store, bluetooth, cloud } = this;
    bluetooth.listen();
    cloud.listen(() => this.getStatus());
    whenReconnected(store, () => this.resume());
    store.addCleanup(
      reaction(
        () => store.isVisible,
        (isVisible) => isVisible && this.resume(),
      ),
    );
  }

  /** Tries both connections. If neither works, shows the user what may help. */
  @actionBound async open(): Promise<void> {
    if (this.state === CONNECTING) {
      return;
    }
    this.state = CONNECTING;
    this.shouldReconnect = false;
    this.statusRequest = undefined;
    // Resets the request count. Otherwise, `requestRemoteManage` would send nothing after several attempts.
    sanitizers().clearCache();
    sanitizers().setDeviceInfo(this.card);
    // Both connections need the key. It loads while the phone is scanning.
    sanitizers().loadAuthKey(this.card);
    const { bluetooth, cloud } = this;
    const cloudAttempt = cloud.open();
    const bleResult = await bluetooth.open(cloud.isAvailable);
    if (bleResult !== 'open') {
      await cloudAttempt;
    }
    // After 'declined', the user already knows that the phone can't use Bluetooth.
    await this.waitForStatus(bleResult === 'declined');
    if (cloud.isOpen && !bluetooth.isOpen) {
      bluetooth.startSearch();
    }
  }

  getStatus(): void {
    const answerCode = ble.CMD_GET_SYSTEM_INFO_ACK;
    // A missing answer shows no error here, because `waitForStatus` handles it.
    const options = { isBackground: true, isOptional: true };
    const isBrokerDisconnected = !sanitizers().getIsBluetoothMode() && this.cloud.isInterrupted;
    // Sends nothing until the broker is connected again. `cloud.listen` then calls this method again.
    const send = () =>
      isBrokerDisconnected ? new Promise<never>(() => {}) : sanitizers().getDeviceInfo();
    this.statusRequest = this.store.sendCommand(send, answerCode, options);
  }

  /** Resolves when the new status arrives or the sanitizer turns out to be unreachable. */
  refresh(): Promise<void> {
    this.getStatus();
    return this.waitForStatus(false);
  }

  /**
   * Waits for the requested status. Without it, the sanitizer counts as unreachable, even if a connection is
   * open.
   */
  private async waitForStatus(isUserInformed: boolean): Promise<void> {
    const cancelGracePeriod = this.store.runAfter(STATUS_GRACE_MS, () => {
      if (this.isLive) {
        this.state = CONNECTING;
      }
    });
    // If another connection opens meanwhile, it requests the status again. Only the last request counts.
    let request: unknown;
    let answer: unknown;
    do {
      request = this.statusRequest;
      answer = await request;
    } while (request !== this.statusRequest);
    cancelGracePeriod();
    if (this.state === CONNECTING || (this.isLive && !answer)) {
      this.handleUnreachable(isUserInformed);
    }
  }

  /** Updates `state`. Returns false if the status is outdated or if no connection is open. */
  acceptStatus({ systemState }: SystemInfo): boolean {
    const { bluetooth, cloud, state } = this;
    // The sanitizer sent this status before it received the command to turn off.
    const isOutdated = state === SHUTTING_DOWN && systemState === POWER_ON;
    if (!bluetooth.isOpen && (!cloud.isOpen || isOutdated)) {
      return false;
    }
    if (state === NO_CONNECT) {
      // Closes the popup with advice about the connection.
      this.store.pageView.hidenWarnPopup();
    }
    this.state = bluetooth.isOpen ? CONNECTED : systemState;
    if (bluetooth.isOpen && systemState === POWER_OFF) {
      // Somebody has pressed the power button of the sanitizer. The text says that the sanitizer is off.
      this.store.pageView.showHUDMessage(
        strings('sanitizerLanguageSettingPage.setLanguageFailedMsg'),
      );
      this.disconnectBle();
    } else if (state === BOOTING && systemState === POWER_ON) {
      // The Bluetooth connection was closed when the sanitizer turned off, so it has to be opened again.
      bluetooth.startSearch();
    }
    return true;
  }

  disconnectBle(): void {
    if (!this.bluetooth.isOpen) {
      return;
    }
    this.bluetooth.close();
    if (!this.cloud.isOpen) {
      this.setDisconnected();
    }
  }

  /**
   * Ends remote management after the idle timeout, so that another phone can use the accessory. The timeout
   * only expires while Bluetooth isn't connected.
   */
  @action leaveAccessory(): void {
    this.cloud.close();
    sanitizers().setAccessoryOnline(false);
    this.setDisconnected();
  }

  /**
   * Disconnects in the background, because the sanitizer accepts only one phone over Bluetooth. Waits for
   * pending answers first, which would otherwise count as failed. Stays connected while another screen is on
   * top, where the user may be updating the firmware or editing settings.
   */
  async disconnectInBackground(): Promise<void> {
    const { bluetooth, store } = this;
    await store.waitForAllAnswers();
    runInAction(() => {
      if (bluetooth.isOpen && store.isFocused && store.appCurrentState === 'background') {
        this.disconnectBle();
        this.shouldReconnect = this.state === NO_CONNECT;
      }
    });
  }

  @action close(): void {
    this.bluetooth.close();
    sanitizers().stopScan();
    this.cloud.close();
    sanitizers().clearCache();
    this.card.deviceVersions = null;
  }

  private onLost(connectionState: number) {
    const { bluetooth, cloud, store } = this;
    if (cloud.isOpen) {
      // In the background, the request for the status could time out. `resume` sends it later.
      if (store.appStateActive) {
        this.refresh();
      }
      bluetooth.startSearch();
    } else if (this.state !== NO_CONNECT) {
      // `open` asks the user to turn on Bluetooth, or tries the cloud again.
      const shouldReopen =
        connectionState === ble.BLE_OFF || (cloud.isAvailable && store.isVisible);
      // Shows no error if `open` follows, because `open` shows its own.
      this.handleUnreachable(shouldReopen);
      if (shouldReopen) {
        this.open();
      }
    }
  }

  /** Called when the screen is visible again, and when the network or Bluetooth is back. */
  private resume() {
    const { bluetooth, cloud, state } = this;
    // A screen on top may be updating the firmware over this connection.
    if (!this.store.isVisible || state === CONNECTING) {
      return;
    }
    if (state === NO_CONNECT) {
      if (this.shouldReconnect) {
        this.store.pageView.hidenWarnPopup();
        this.open();
      }
      return;
    }
    this.refresh();
    if (!bluetooth.isOpen) {
      bluetooth.startSearch();
    }
    if (!cloud.isOpen) {
      cloud.open();
    }
  }

  private setDisconnected() {
    this.state = NO_CONNECT;
    // Other users may update the firmware before the next connection.
    this.card.deviceVersions = null;
  }

  @action private handleUnreachable(isSilent: boolean) {
    const { store, bluetooth } = this;
    if (store.isUnmounted) {
      return;
    }
    if (bluetooth.isOpen) {
      bluetooth.close();
    }
    this.setDisconnected();
    // If the screen is hidden or the phone is offline, reconnects when that changes. Otherwise, the popup
    // offers to try again.
    this.shouldReconnect = !isSilent && !(store.isVisible && store.isNetwork);
    if (!isSilent && store.isVisible) {
      this.showReason();
    }
  }

  /**
   * If the key can't be loaded, shows that error, because no connection works without the key. Otherwise
   * shows general advice.
   */
  private async showReason() {
    const { store, card, cloud } = this;
    const keyRequest = sanitizers().loadAuthKey(card);
    if ((await keyRequest).failure) {
      // The screen already shows that the phone is offline.
      await store.request(keyRequest, { shouldSkipToast: !store.isNetwork });
    } else if (
      this.state === NO_CONNECT &&
      !store.hasUserLeft &&
      (await confirmRetry(store.pageView, cloud.isAvailable))
    ) {
      await this.open();
    }
  }
}
