import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { managedNetwork } from '@orsel/lockchannel/NetController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { LockHotspot } from '@orsel/lockchannel/records/LockHotspot';
import { actionBound, observable, observableRef, runInAction } from 'mobx';

/** How often the lock is asked, and the milliseconds between: it finds the networks little by little. */
const LOOKS = 5;
const GAP = 2000;

/** The Wi-Fi networks that the lock sees. */
export class FoundNetworks {
  /** Nothing before the lock has told them. */
  @observableRef accessor list: readonly LockHotspot[] | undefined;
  @observable accessor hasFailed = false;
  private stopLooking: () => void = () => undefined;

  constructor(private readonly store: ManagedLockStore) {}

  /** Begins a search, and ends with its first look. */
  @actionBound look(): Promise<void> {
    this.rest();
    this.hasFailed = false;
    return this.lookAgain(1, new Set());
  }

  /** What has been found stays. */
  rest(): void {
    this.stopLooking();
  }

  @actionBound forget(): void {
    this.rest();
    this.list = undefined;
  }

  @actionBound fail(): void {
    this.hasFailed = true;
  }

  /** `seen`: the names of those that this search has found so far. */
  private async lookAgain(count: number, seen: Set<string>): Promise<void> {
    let isWanted = true;
    this.stopLooking = () => {
      isWanted = false;
    };
    const found = await this.store.ask(
      () => managedNetwork().getLockHotSpotListInfo(),
      ble.BLE_P_CMD_HOTSPOT_LIST_RET,
      // Where there is no list yet, its place says that it has failed.
      { isShown: true, isAsked: count === 1 && this.list !== undefined },
    );
    if (!isWanted) {
      return;
    }
    for (const { hotSpotName } of found ?? []) {
      seen.add(hotSpotName);
    }
    runInAction(() => {
      this.hasFailed = !found;
      this.list = found ? joined(this.list, found) : this.list;
      if (count === LOOKS) {
        this.list = this.list?.filter(({ hotSpotName }) => seen.has(hotSpotName));
      }
    });
    if (found && count < LOOKS) {
      this.stopLooking = this.store.after(GAP, () => this.lookAgain(count + 1, seen));
    }
  }
}

/** Rows keep their places under the user's finger: new ones come last. */
function joined(known: readonly LockHotspot[] = [], found: readonly LockHotspot[]) {
  const rows = new Map([...known, ...found].map((one) => [one.hotSpotName, one]));
  return [...rows.values()];
}
