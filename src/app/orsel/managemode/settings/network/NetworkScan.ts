import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { managedNetwork } from '@orsel/lockchannel/NetController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { LockHotspot } from '@orsel/lockchannel/records/LockHotspot';
import { actionBound, observable, observableRef, runInAction } from 'mobx';

/** A lock doesn't find all networks at once, so each search consists of several scans. */
const MAX_SCANS = 5;
const SCAN_INTERVAL_MS = 2000;

/** Searches for Wi-Fi networks in range of the lock. */
export class NetworkScan {
  /** Undefined until the first scan is complete. */
  @observableRef accessor networks: readonly LockHotspot[] | undefined;
  @observable accessor hasFailed = false;
  private cancelScan: () => void = () => undefined;

  constructor(private readonly store: ManagedLockStore) {}

  /** Resolves after the first scan. */
  @actionBound start(): Promise<void> {
    this.stop();
    this.hasFailed = false;
    return this.runScan(1, new Set());
  }

  stop(): void {
    this.cancelScan();
  }

  @actionBound clear(): void {
    this.stop();
    this.networks = undefined;
  }

  @actionBound fail(): void {
    this.hasFailed = true;
  }

  private async runScan(scanNumber: number, foundNames: Set<string>): Promise<void> {
    let isActive = true;
    this.cancelScan = () => {
      isActive = false;
    };
    const found = await this.store.sendCommand(
      () => managedNetwork().getLockHotSpotListInfo(),
      ble.BLE_P_CMD_HOTSPOT_LIST_RET,
      // If there is no list yet, the screen itself shows the failure.
      { hasOwnIndicator: true, isBackground: scanNumber > 1 || this.networks === undefined },
    );
    if (!isActive) {
      return;
    }
    for (const { hotSpotName } of found ?? []) {
      foundNames.add(hotSpotName);
    }
    runInAction(() => {
      this.hasFailed = !found;
      this.networks = found ? mergeNetworks(this.networks, found) : this.networks;
      if (scanNumber === MAX_SCANS) {
        // Removes networks from earlier searches that are out of range now.
        this.networks = this.networks?.filter(({ hotSpotName }) => foundNames.has(hotSpotName));
      }
    });
    if (found && scanNumber < MAX_SCANS) {
      this.cancelScan = this.store.runAfter(SCAN_INTERVAL_MS, () =>
        this.runScan(scanNumber + 1, foundNames),
      );
    }
  }
}

/** Adds new networks at the end, so that rows don't move while the user taps one. */
function mergeNetworks(known: readonly LockHotspot[] = [], found: readonly LockHotspot[]) {
  const rows = new Map([...known, ...found].map((network) => [network.hotSpotName, network]));
  return [...rows.values()];
}
