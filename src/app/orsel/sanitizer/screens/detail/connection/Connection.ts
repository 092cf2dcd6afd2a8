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

const { NO_CONNECT, CONNECTING, CONNECTED, POWER_OFF, BOOTING, SHUTTING_DOWN, POWER_ON } =
  ble.DEVICE_STATE;

/** Milliseconds in which an answer from afar mostly comes: so long nobody doubts what was told before. */
const STATUS_GRACE_MS = 1000;

/**
 * The way to one sanitizer for as long as its screen is open. Both roads are tried at once: near it
 * Bluetooth serves, from afar the cloud, and one takes over from the other without a word.
 */
export class Connection {
  /** A `DEVICE_STATE`: connection and power in one. */
  @observable accessor state: number = NO_CONNECT;
  readonly cloud: CloudConnection;
  private readonly bluetooth: BleConnection;
  /** It could not be reached while nobody looked or without a network: it is sought again after that. */
  private shouldReconnect = false;
  /** What it tells of itself. Each road that opens asks it anew. */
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
        // It may have come about in the pocket.
        this.disconnectInBackground();
      },
      onLost: (link) => this.onLost(link),
      onBluetoothOn: () => {
        this.shouldReconnect = true;
        this.resume();
      },
    });
  }

  /** It takes commands, and what is known of it is true. */
  get isLive(): boolean {
    return this.state === CONNECTED || this.state === POWER_ON;
  }

  /** Bluetooth serves. */
  get isOverBle(): boolean {
    return this.state === CONNECTED && sanitizers().getIsBluetoothMode();
  }

  listen(): void {
    const { store, bluetooth, cloud } = this;
    bluetooth.listen();
    cloud.listen(() => this.getStatus());
    whenReconnected(store, () => this.resume());
    store.untilUnmount(
      reaction(
        () => store.isVisible,
        (isSeen) => isSeen && this.resume(),
      ),
    );
  }

  /** Tries both roads. When neither leads to the sanitizer, the user hears what may help. */
  @actionBound async open(): Promise<void> {
    if (this.state === CONNECTING) {
      return;
    }
    this.state = CONNECTING;
    this.shouldReconnect = false;
    this.statusRequest = undefined;
    // Also forgets how often the accessory was asked.
    sanitizers().clearCache();
    sanitizers().setDeviceInfo(this.card);
    // Both roads need it; Bluetooth has to look around first.
    sanitizers().loadAuthKey(this.card);
    const { bluetooth, cloud } = this;
    const cloudAttempt = cloud.open();
    const outcome = await bluetooth.open(cloud.isAvailable);
    if (outcome !== 'open') {
      // Else Bluetooth serves at once, however long the cloud takes.
      await cloudAttempt;
    }
    await this.waitForStatus(outcome === 'declined');
    if (cloud.isOpen && !bluetooth.isOpen) {
      bluetooth.startSearch();
    }
  }

  /** Asks the sanitizer how it is doing. */
  getStatus(): void {
    const code = ble.CMD_GET_SYSTEM_INFO_ACK;
    const options = { hasOwnIndicator: true, isUserInitiated: false, isOptional: true };
    const mustWait = !sanitizers().getIsBluetoothMode() && this.cloud.isInterrupted;
    // `far` has it asked again once that can go out.
    const send = () => (mustWait ? new Promise<never>(() => {}) : sanitizers().getDeviceInfo());
    this.statusRequest = this.store.sendCommand(send, code, options);
  }

  /** What was told before may be true no more. Ends when it has told it again, or can't be reached. */
  refresh(): Promise<void> {
    this.getStatus();
    return this.waitForStatus(false);
  }

  /** A sanitizer that says nothing of itself can't be reached, whatever road seems to be open. */
  private async waitForStatus(isUserInformed: boolean): Promise<void> {
    const stopDoubting = this.store.runAfter(STATUS_GRACE_MS, () => {
      if (this.isLive) {
        this.state = CONNECTING;
      }
    });
    let asked: unknown;
    let answer: unknown;
    do {
      asked = this.statusRequest;
      answer = await asked;
    } while (asked !== this.statusRequest);
    stopDoubting();
    if (this.state === CONNECTING || (this.isLive && !answer)) {
      this.handleUnreachable(isUserInformed);
    }
  }

  /** Goes by what the sanitizer tells. False when that is out of date. */
  handleStatus({ systemState }: SystemInfo): boolean {
    const { bluetooth, cloud, state } = this;
    const isLate = state === SHUTTING_DOWN && systemState === POWER_ON;
    if (!bluetooth.isOpen && (!cloud.isOpen || isLate)) {
      return false;
    }
    if (state === NO_CONNECT) {
      // What may help is no longer needed.
      this.store.pageView.hidenWarnPopup();
    }
    this.state = bluetooth.isOpen ? CONNECTED : systemState;
    if (bluetooth.isOpen && systemState === POWER_OFF) {
      // Somebody has pressed its key.
      this.store.pageView.showHUDMessage(
        strings('sanitizerLanguageSettingPage.setLanguageFailedMsg'),
      );
      this.disconnectBle();
    } else if (state === BOOTING && systemState === POWER_ON) {
      bluetooth.startSearch();
    }
    return true;
  }

  /** It is off, and hears nothing over Bluetooth any more. */
  disconnectBle(): void {
    if (!this.bluetooth.isOpen) {
      return;
    }
    this.bluetooth.close();
    if (!this.cloud.isOpen) {
      this.setDisconnected();
    }
  }

  /** Others may want its place there. */
  @action leaveAccessory(): void {
    this.cloud.close();
    sanitizers().setAccessoryOnline(false);
    this.setDisconnected();
  }

  /**
   * In the pocket the link would only keep others from the sanitizer, which has room for one phone near it.
   * Not from the screens above: firmware may be on its way there, or something half typed. What was sent is
   * answered first: without that it would be told as failed.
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

  private onLost(link: number) {
    const { bluetooth, cloud, store } = this;
    if (cloud.isOpen) {
      // Behind other apps the answer may come too late. `resume` asks when somebody looks again.
      if (store.appStateActive) {
        this.refresh();
      }
      bluetooth.startSearch();
    } else if (this.state !== NO_CONNECT) {
      // With the one comes the question for Bluetooth. The way through the cloud may have failed once, while
      // nobody needed it.
      const isSought = link === ble.BLE_OFF || (cloud.isAvailable && store.isVisible);
      this.handleUnreachable(isSought);
      if (isSought) {
        this.open();
      }
    }
  }

  /** Somebody looks at the screen again, or network or Bluetooth are back. */
  private resume() {
    const { bluetooth, cloud, state } = this;
    // Whoever upgrades the sanitizer meanwhile has the link for themselves.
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
    // Until it is reached again, others may give it new firmware.
    this.card.deviceVersions = null;
  }

  /** `isKnown`: the user has heard why. */
  @action private handleUnreachable(isUserInformed: boolean) {
    const { store, bluetooth } = this;
    if (store.isUnmounted) {
      return;
    }
    if (bluetooth.isOpen) {
      bluetooth.close();
    }
    this.setDisconnected();
    this.shouldReconnect = !isUserInformed && !(store.isVisible && store.isNetwork);
    if (!isUserInformed && store.isVisible) {
      this.showReason();
    }
  }

  /** Nobody gets there without its key: why the cloud doesn't give it says more than any advice. */
  private async showReason() {
    const { store, card, cloud } = this;
    const key = sanitizers().loadAuthKey(card);
    if ((await key).failure) {
      // That there is no network stands on the screen already.
      await store.request(key, { shouldSkipToast: !store.isNetwork });
    } else if (
      this.state === NO_CONNECT &&
      !store.hasUserLeft &&
      (await confirmRetry(store.pageView, cloud.isAvailable))
    ) {
      await this.open();
    }
  }
}
