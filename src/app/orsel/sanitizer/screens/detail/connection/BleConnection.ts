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
const SEARCH_GAP = 20_000;

interface NearEvents {
  onOpen: () => unknown;
  /** `link` is the state of the link, such as BLE_OFF. */
  onLost: (link: number) => void;
  /** The phone's Bluetooth has been switched on. */
  onPower: () => void;
}

/** "declined": something is in the way, and the user has heard or said so. */
export type NearOutcome = 'open' | 'closed' | 'declined';

/** The road over Bluetooth. */
export class NearRoad {
  /** The sanitizer takes the phone's commands. */
  isOpen = false;
  private isClosing = false;
  private attempt: Promise<NearOutcome> | undefined;
  private readonly readiness: BleReadiness;
  private readonly search: Poll<NearOutcome>;

  constructor(
    private readonly store: BasePageStore,
    private readonly card: CardDeviceInfoModel,
    private readonly profile: DeviceProfile,
    private readonly events: NearEvents,
  ) {
    this.readiness = new BleReadiness(store);
    this.search = new Poll(store, {
      // Somebody may have allowed it in the phone's settings since.
      ask: async () => ({
        data: (await hasBleConnectPermission()) ? await this.try(() => this.reach()) : 'closed',
      }),
      take: () => this.isOpen && this.search.stop(),
      gap: SEARCH_GAP,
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
        this.events.onPower();
      } else if (isLost) {
        this.events.onLost(link);
      }
    });
  }

  /**
   * Finds the sanitizer and has it take commands. Where there is another road to it, the user is not
   * bothered with what is in the way of this one.
   */
  open(hasOther: boolean): Promise<NearOutcome> {
    return this.try(async () => {
      const isAllowed = await (hasOther ? requestBleConnectPermission() : this.readiness.ensure());
      const isReady = isAllowed && this.readiness.canFind(this.profile);
      return isReady ? this.reach() : hasOther ? 'closed' : 'declined';
    });
  }

  /** Goes on looking for it while the screen is seen: somebody may come nearer. */
  lookOut(): void {
    this.search.start();
  }

  /** `onLost` follows when there was a link. */
  close(): void {
    this.isClosing = this.isOpen;
    this.isOpen = false;
    sanitizers().disConnected(this.card.macAddr);
  }

  /** Whoever comes while an attempt is under way shares what comes of it. */
  private try(open: () => Promise<NearOutcome>): Promise<NearOutcome> {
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

  private async reach(): Promise<NearOutcome> {
    const { store, card } = this;
    const search = new AbortController();
    const stopSearching = store.untilUnmount(() => search.abort());
    const { failure } = await sanitizers().connectNearby(card.macAddr, this.profile, search.signal);
    stopSearching();
    if (failure || store.hasEnded) {
      return 'closed';
    }
    return (await sanitizers().manageNearby(card)).failure ? 'closed' : 'open';
  }
}
