import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { NetController } from '@orsel/lockchannel/NetController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { LockHotspot } from '@orsel/lockchannel/records/LockHotspot';
import { observable, observableRef, runInAction } from 'mobx';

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

  readonly look = (): Promise<void> => this.lookSoOften(LOOKS);

  /** What has been found stays. */
  rest(): void {
    this.stopLooking();
  }

  private async lookSoOften(times: number): Promise<void> {
    this.stopLooking();
    let isWanted = true;
    this.stopLooking = () => {
      isWanted = false;
    };
    const found = await this.store.ask(
      () => NetController.getInstance().getLockHotSpotListInfo(),
      ble.BLE_P_CMD_HOTSPOT_LIST_RET,
      undefined,
      { isShown: true },
    );
    runInAction(() => {
      this.hasFailed = !found;
      this.list = found ? joined(this.list, found) : this.list;
    });
    if (found && isWanted && times > 1) {
      this.stopLooking = this.store.after(GAP, () => this.lookSoOften(times - 1));
    }
  }
}

/** Rows keep their places under the user's finger: new ones come last. */
function joined(known: readonly LockHotspot[] = [], found: readonly LockHotspot[]) {
  const rows = new Map([...known, ...found].map((one) => [one.hotSpotName, one]));
  return [...rows.values()];
}
