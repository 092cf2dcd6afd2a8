import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { managedNetwork } from '@orsel/lockchannel/NetController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { LockHotspot } from '@orsel/lockchannel/records/LockHotspot';
import { actionBound, observable, observableRef, runInAction } from 'mobx';

/** How often the lock is asked, and the milliseconds between: it finds the networks little by little. */
const MAX_SCANS = 5;
const SCAN_INTERVAL_MS = 2000;

/** The Wi-Fi networks that the lock sees. */
export class NetworkScan {
  /** Nothing before the lock has told them. */
  @observableRef accessor networks: readonly LockHotspot[] | undefined;
  @observable accessor hasFailed = false;
  private cancelNextScan: () => void = () => undefined;

  constructor(private readonly store: ManagedLockStore) {}

  /** Begins a search, and ends with its first look. */
  @actionBound start(): Promise<void> {
    this.stop();
    this.hasFailed = false;
    return this.scanOnce(1, new Set());
  }

  /** What has been found stays. */
  stop(): void {
    this.cancelNextScan();
  }

  @actionBound clear(): void {
    this.stop();
    this.networks = undefined;
  }

  @actionBound fail(): void {
    this.hasFailed = true;
  }

  /** `seen`: the names of those that this search has found so far. */
  private async scanOnce(count: number, seen: Set<string>): Promise<void> {
    let isWanted = true;
    this.cancelNextScan = () => {
      isWanted = false;
    };
    const found = await this.store.sendCommand(
      () => managedNetwork().getLockHotSpotListInfo(),
      ble.BLE_P_CMD_HOTSPOT_LIST_RET,
      // Where there is no list yet, its place says that it has failed.
      { hasOwnIndicator: true, isUserInitiated: count === 1 && this.networks !== undefined },
    );
    if (!isWanted) {
      return;
    }
    for (const { hotSpotName } of found ?? []) {
      seen.add(hotSpotName);
    }
    runInAction(() => {
      this.hasFailed = !found;
      this.networks = found ? mergeNetworks(this.networks, found) : this.networks;
      if (count === MAX_SCANS) {
        this.networks = this.networks?.filter(({ hotSpotName }) => seen.has(hotSpotName));
      }
    });
    if (found && count < MAX_SCANS) {
      this.cancelNextScan = this.store.runAfter(SCAN_INTERVAL_MS, () =>
        this.scanOnce(count + 1, seen),
      );
    }
  }
}

/** Rows keep their places under the user's finger: new ones come last. */
function mergeNetworks(known: readonly LockHotspot[] = [], found: readonly LockHotspot[]) {
  const rows = new Map([...known, ...found].map((one) => [one.hotSpotName, one]));
  return [...rows.values()];
}
