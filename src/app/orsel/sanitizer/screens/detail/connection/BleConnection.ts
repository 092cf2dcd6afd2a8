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

/** Milliseconds between two searches for a sanitizer that is managed from afar. */
const SEARCH_INTERVAL_MS = 20_000;

interface BleConnectionEvents {
  onOpen: () => unknown;
  /** `link` is the state of the link, such as BLE_OFF. */
  onLost: (link: number) => void;
  /** The phone's Bluetooth has been switched on. */
  onBluetoothOn: () => void;
}

/** "declined": something is in the way, and the user has heard or said so. */
export type BleConnectionResult = 'open' | 'closed' | 'declined';

/** The road over Bluetooth. */
export class BleConnection {
  /** The sanitizer takes the phone's commands. */
  isOpen = false;
  private isClosing = false;
  private attempt: Promise<BleConnectionResult> | undefined;
  private readonly readiness: BleReadiness;
  private readonly search: Poll<BleConnectionResult>;

  constructor(
    private readonly store: BasePageStore,
    private readonly card: CardDeviceInfoModel,
    private readonly profile: DeviceProfile,
    private readonly events: BleConnectionEvents,
  ) {
    this.readiness = new BleReadiness(store);
    this.search = new Poll(store, {
      // Somebody may have allowed it in the phone's settings since.
      fetch: async () => ({
        data: (await hasBleConnectPermission())
          ? await this.shareAttempt(() => this.connect())
          : 'closed',
      }),
      onSuccess: () => this.isOpen && this.search.stop(),
      intervalMs: SEARCH_INTERVAL_MS,
    });
  }

  listen(): void {
    this.store.addListener(EventType.EVENT_TYPE_ON_BLE_CONNECT_STATE, (link) => {
      // An attempt hears by itself what becomes of its link.
      if (link === ble.BIND_SUCCESS || this.attempt) {
        return;
      }
      const isLost = this.isOpen || this.isClosing;
      this.isOpen = false;
      this.isClosing = false;
      if (link === ble.BLE_ON) {
        this.events.onBluetoothOn();
      } else if (isLost) {
        this.events.onLost(link);
      }
    });
  }

  /**
   * Finds the sanitizer and has it take commands. Where there is another road to it, the user is not
   * bothered with what is in the way of this one.
   */
  open(hasAlternative: boolean): Promise<BleConnectionResult> {
    return this.shareAttempt(async () => {
      const isAllowed = await (hasAlternative
        ? requestBleConnectPermission()
        : this.readiness.ensure());
      const isReady = isAllowed && this.readiness.checkProfile(this.profile);
      return isReady ? this.connect() : hasAlternative ? 'closed' : 'declined';
    });
  }

  /** Goes on looking for it while the screen is seen: somebody may come nearer. */
  startSearch(): void {
    this.search.start();
  }

  /** `onLost` follows when there was a link. */
  close(): void {
    this.isClosing = this.isOpen;
    this.isOpen = false;
    sanitizers().disConnected(this.card.macAddr);
  }

  /** Whoever comes while an attempt is under way shares what comes of it. */
  private shareAttempt(open: () => Promise<BleConnectionResult>): Promise<BleConnectionResult> {
    this.attempt ??= open().then((outcome) => {
      this.attempt = undefined;
      this.isOpen = outcome === 'open';
      if (this.isOpen) {
        this.events.onOpen();
      }
      return outcome;
    });
    return this.attempt;
  }

  private async connect(): Promise<BleConnectionResult> {
    const { store, card } = this;
    const search = new AbortController();
    const stopSearching = store.untilUnmount(() => search.abort());
    const { failure } = await sanitizers().connectOverBle(
      card.macAddr,
      this.profile,
      search.signal,
    );
    stopSearching();
    if (failure || store.isUnmounted) {
      return 'closed';
    }
    return (await sanitizers().authenticateOverBle(card)).failure ? 'closed' : 'open';
  }
}
