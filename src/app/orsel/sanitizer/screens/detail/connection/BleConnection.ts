import {
  hasBleConnectPermission,
  requestBleConnectPermission,
} from '@orsel/cloud/permissions/PermissionUtils';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { EventType } from '@orsel/foundation/constants/EventType';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { Poll } from '@orsel/framework/Poll';
import { BleConstant as ble } from '../../../logic/BleConstant';
import { sanitizers } from '../../../logic/SanitizerLocalController';
import { BleReadiness } from '../../BleReadiness';

const SEARCH_INTERVAL_MS = 20_000;

interface BleConnectionEvents {
  onOpen: () => unknown;
  /** `connectionState` is a connection state of `BleConstant`, such as `BLE_OFF`. */
  onLost: (connectionState: number) => void;
  onBluetoothOn: () => void;
}

/** After `declined`, the user already knows that the phone can't use Bluetooth. */
export type BleConnectionResult = 'open' | 'closed' | 'declined';

export class BleConnection {
  /** True while the sanitizer accepts commands from this phone. */
  isOpen = false;
  private isClosing = false;
  private attempt: Promise<BleConnectionResult> | undefined;
  private readonly readiness: BleReadiness;
  private readonly scanPoll: Poll<BleConnectionResult>;

  constructor(
    private readonly store: BasePageStore,
    private readonly card: CardDeviceInfoModel,
    private readonly profile: DeviceProfile,
    private readonly events: BleConnectionEvents,
  ) {
    this.readiness = new BleReadiness(store);
    this.scanPoll = new Poll(store, {
      fetch: async () => ({
        data: (await hasBleConnectPermission())
          ? await this.shareAttempt(() => this.connect())
          : 'closed',
      }),
      onSuccess: () => this.isOpen && this.scanPoll.stop(),
      intervalMs: SEARCH_INTERVAL_MS,
    });
  }

  listen(): void {
    this.store.addListener(EventType.EVENT_TYPE_ON_BLE_CONNECT_STATE, (connectionState) => {
      // An attempt to connect handles these events itself.
      if (connectionState === ble.BIND_SUCCESS || this.attempt) {
        return;
      }
      const isLost = this.isOpen || this.isClosing;
      this.isOpen = false;
      this.isClosing = false;
      if (connectionState === ble.BLE_ON) {
        this.events.onBluetoothOn();
      } else if (isLost) {
        this.events.onLost(connectionState);
      }
    });
  }

  /**
   * Finds the sanitizer and authenticates. If the cloud is an alternative, the user isn't asked to turn on
   * Bluetooth or the location services.
   */
  open(hasAlternative: boolean): Promise<BleConnectionResult> {
    return this.shareAttempt(async () => {
      const isAllowed = await (hasAlternative
        ? requestBleConnectPermission()
        : this.readiness.ensure());
      const isReady = isAllowed && this.readiness.checkBleIdentifiersOrGoBack(this.profile);
      return isReady ? this.connect() : hasAlternative ? 'closed' : 'declined';
    });
  }

  /** Scans regularly while the screen is visible, because the user may come closer to the sanitizer. */
  startSearch(): void {
    this.scanPoll.start();
  }

  /** If the connection was open, the resulting event calls `onLost`. */
  close(): void {
    this.isClosing = this.isOpen;
    this.isOpen = false;
    sanitizers().disConnected(this.card.macAddr);
  }

  private shareAttempt(open: () => Promise<BleConnectionResult>): Promise<BleConnectionResult> {
    this.attempt ??= open().then((result) => {
      this.attempt = undefined;
      this.isOpen = result === 'open';
      if (this.isOpen) {
        this.events.onOpen();
      }
      return result;
    });
    return this.attempt;
  }

  private async connect(): Promise<BleConnectionResult> {
    const { store, card } = this;
    const controller = new AbortController();
    const abort = store.addCleanup(() => controller.abort());
    const { failure } = await sanitizers().connectOverBle(
      card.macAddr,
      this.profile,
      controller.signal,
    );
    // The attempt has finished, so this only removes the cleanup from the store.
    abort();
    if (failure || store.isUnmounted) {
      return 'closed';
    }
    return (await sanitizers().authenticateOverBle(card)).failure ? 'closed' : 'open';
  }
}
