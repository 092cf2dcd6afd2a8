import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import type { ManagedSanitizerStore } from '@orsel/framework/manage/ManagedSanitizerStore';
import { whenReconnected } from '@orsel/framework/whenReconnected';
import { strings } from '@orsel/i18n/strings';
import { action, actionBound, observable, reaction, runInAction } from 'mobx';
import { BleConstant as ble } from '../../../logic/BleConstant';
import type { SystemInfo } from '../../../logic/records/SystemInfo';
import { sanitizers } from '../../../logic/SanitizerLocalController';
import { NearRoad } from './BleConnection';
import { FarRoad } from './CloudConnection';
import { askToRetry } from './unreachablePopup';

const { NO_CONNECT, CONNECTING, CONNECTED, POWER_OFF, BOOTING, SHUTTING_DOWN, POWER_ON } =
  ble.DEVICE_STATE;

/** Milliseconds in which an answer from afar mostly comes: so long nobody doubts what was told before. */
const USUAL = 1000;

/**
 * The way to one sanitizer for as long as its screen is open. Both roads are tried at once: near it
 * Bluetooth serves, from afar the cloud, and one takes over from the other without a word.
 */
export class Connection {
  /** A `DEVICE_STATE`: connection and power in one. */
  @observable accessor state: number = NO_CONNECT;
  readonly far: FarRoad;
  private readonly near: NearRoad;
  /** It could not be reached while nobody looked or without a network: it is sought again after that. */
  private isWanted = false;
  /** What it tells of itself. Each road that opens asks it anew. */
  private status: Promise<unknown> | undefined;

  constructor(
    private readonly store: ManagedSanitizerStore,
    private readonly card: CardDeviceInfoModel,
    profile: DeviceProfile,
  ) {
    this.far = new FarRoad(store, card);
    this.near = new NearRoad(store, card, profile, {
      onOpen: () => {
        this.getStatus();
        // It may have come about in the pocket.
        this.rest();
      },
      onLost: (link) => this.onLost(link),
      onPower: () => {
        this.isWanted = true;
        this.resume();
      },
    });
  }

  /** It takes commands, and what is known of it is true. */
  get isLive(): boolean {
    return this.state === CONNECTED || this.state === POWER_ON;
  }

  /** Bluetooth serves. */
  get isNear(): boolean {
    return this.state === CONNECTED && sanitizers().getIsBluetoothMode();
  }

  listen(): void {
    const { store, near, far } = this;
    near.listen();
    far.listen(() => this.getStatus());
    whenReconnected(store, () => this.resume());
    store.untilUnmount(
      reaction(
        () => store.isSeen,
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
    this.isWanted = false;
    this.status = undefined;
    // Also forgets how often the accessory was asked.
    sanitizers().clearCache();
    sanitizers().setDeviceInfo(this.card);
    // Both roads need it; Bluetooth has to look around first.
    sanitizers().fetchKey(this.card);
    const { near, far } = this;
    const fromAfar = far.open();
    const outcome = await near.open(far.exists);
    if (outcome !== 'open') {
      // Else Bluetooth serves at once, however long the cloud takes.
      await fromAfar;
    }
    await this.prove(outcome === 'declined');
    if (far.isOpen && !near.isOpen) {
      near.lookOut();
    }
  }

  /** Asks the sanitizer how it is doing. */
  getStatus(): void {
    const code = ble.CMD_GET_SYSTEM_INFO_ACK;
    const options = { isShown: true, isAsked: false, isOptional: true };
    const mustWait = !sanitizers().getIsBluetoothMode() && this.far.isInterrupted;
    // `far` has it asked again once that can go out.
    const send = () => (mustWait ? new Promise<never>(() => {}) : sanitizers().getDeviceInfo());
    this.status = this.store.ask(send, code, options);
  }

  /** What was told before may be true no more. Ends when it has told it again, or can't be reached. */
  refresh(): Promise<void> {
    this.getStatus();
    return this.prove(false);
  }

  /** A sanitizer that says nothing of itself can't be reached, whatever road seems to be open. */
  private async prove(isKnown: boolean): Promise<void> {
    const stopDoubting = this.store.after(USUAL, () => {
      if (this.isLive) {
        this.state = CONNECTING;
      }
    });
    let asked: unknown;
    let answer: unknown;
    do {
      asked = this.status;
      answer = await asked;
    } while (asked !== this.status);
    stopDoubting();
    if (this.state === CONNECTING || (this.isLive && !answer)) {
      this.giveUp(isKnown);
    }
  }

  /** Goes by what the sanitizer tells. False when that is out of date. */
  take({ systemState }: SystemInfo): boolean {
    const { near, far, state } = this;
    const isLate = state === SHUTTING_DOWN && systemState === POWER_ON;
    if (!near.isOpen && (!far.isOpen || isLate)) {
      return false;
    }
    if (state === NO_CONNECT) {
      // What may help is no longer needed.
      this.store.pageView.hidenWarnPopup();
    }
    this.state = near.isOpen ? CONNECTED : systemState;
    if (near.isOpen && systemState === POWER_OFF) {
      // Somebody has pressed its key.
      this.store.pageView.showHUDMessage(
        strings('sanitizerLanguageSettingPage.setLanguageFailedMsg'),
      );
      this.letGo();
    } else if (state === BOOTING && systemState === POWER_ON) {
      near.lookOut();
    }
    return true;
  }

  /** It is off, and hears nothing over Bluetooth any more. */
  letGo(): void {
    if (!this.near.isOpen) {
      return;
    }
    this.near.close();
    if (!this.far.isOpen) {
      this.lose();
    }
  }

  /** Others may want its place there. */
  @action leaveAccessory(): void {
    this.far.close();
    sanitizers().setAccessoryOnline(false);
    this.lose();
  }

  /**
   * In the pocket the link would only keep others from the sanitizer, which has room for one phone near it.
   * Not from the screens above: firmware may be on its way there, or something half typed. What was sent is
   * answered first: without that it would be told as failed.
   */
  async rest(): Promise<void> {
    const { near, store } = this;
    await store.hearsAll();
    runInAction(() => {
      if (near.isOpen && store.isInFront && store.appCurrentState === 'background') {
        this.letGo();
        this.isWanted = this.state === NO_CONNECT;
      }
    });
  }

  @action end(): void {
    this.near.close();
    sanitizers().stopScan();
    this.far.close();
    sanitizers().clearCache();
    this.card.deviceVersions = null;
  }

  private onLost(link: number) {
    const { near, far, store } = this;
    if (far.isOpen) {
      // Behind other apps the answer may come too late. `resume` asks when somebody looks again.
      if (store.appStateActive) {
        this.refresh();
      }
      near.lookOut();
    } else if (this.state !== NO_CONNECT) {
      // With the one comes the question for Bluetooth. The way through the cloud may have failed once, while
      // nobody needed it.
      const isSought = link === ble.BLE_OFF || (far.exists && store.isSeen);
      this.giveUp(isSought);
      if (isSought) {
        this.open();
      }
    }
  }

  /** Somebody looks at the screen again, or network or Bluetooth are back. */
  private resume() {
    const { near, far, state } = this;
    // Whoever upgrades the sanitizer meanwhile has the link for themselves.
    if (!this.store.isSeen || state === CONNECTING) {
      return;
    }
    if (state === NO_CONNECT) {
      if (this.isWanted) {
        this.store.pageView.hidenWarnPopup();
        this.open();
      }
      return;
    }
    this.refresh();
    if (!near.isOpen) {
      near.lookOut();
    }
    if (!far.isOpen) {
      far.open();
    }
  }

  private lose() {
    this.state = NO_CONNECT;
    // Until it is reached again, others may give it new firmware.
    this.card.deviceVersions = null;
  }

  /** `isKnown`: the user has heard why. */
  @action private giveUp(isKnown: boolean) {
    const { store, near } = this;
    if (store.hasEnded) {
      return;
    }
    if (near.isOpen) {
      near.close();
    }
    this.lose();
    this.isWanted = !isKnown && !(store.isSeen && store.isNetwork);
    if (!isKnown && store.isSeen) {
      this.explain();
    }
  }

  /** Nobody gets there without its key: why the cloud doesn't give it says more than any advice. */
  private async explain() {
    const { store, card, far } = this;
    const key = sanitizers().fetchKey(card);
    if ((await key).failure) {
      // That there is no network stands on the screen already.
      await store.request(key, { isShown: !store.isNetwork });
    } else if (
      this.state === NO_CONNECT &&
      !store.isLeft &&
      (await askToRetry(store.pageView, far.exists))
    ) {
      await this.open();
    }
  }
}
