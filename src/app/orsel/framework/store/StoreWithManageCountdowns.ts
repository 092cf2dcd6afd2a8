import type { BaseComponent } from '../BaseComponent';
import { ManagedDevice } from '../manage/ManagedDevice';
import { StoreWithAppUpgrade } from './StoreWithAppUpgrade';

/** Seconds that the user has before the management mode ends. */
const MANAGE_TIME_OUT_POP_COUNT = 10;
const MANAGE_UPDATE_RESULT_POP_COUNT = 5;

const isOver = () => undefined;

/** The countdowns that end the management mode. */
export abstract class StoreWithManageCountdowns<
  View extends BaseComponent = BaseComponent,
> extends StoreWithAppUpgrade<View> {
  manageTimeoutType: number = ManagedDevice.LOCK;

  private stopTimeoutCountdown: () => void = isOver;
  private stopUpdateCountdown: () => void = isOver;

  /** Nothing has been done for a long time: asks whether to go on, and leaves without an answer. */
  superOnShowManageTimeOutPop(manageTimeoutType: number = ManagedDevice.LOCK): void {
    this.manageTimeoutType = manageTimeoutType;
    this.cancelManageTimeoutPopInterval();
    this.pageView.showManageTimeOutPop(MANAGE_TIME_OUT_POP_COUNT);
    this.stopTimeoutCountdown = this.countDown(MANAGE_TIME_OUT_POP_COUNT, (left) => {
      if (left > 0) {
        this.pageView.showManageTimeOutPop(left);
      } else {
        this.pageView.exitManage();
      }
    });
  }

  cancelManageTimeoutPopInterval(): void {
    this.stopTimeoutCountdown();
  }

  /** The lock fetches new firmware, `updateType` 1 for an upgrade, and can't be managed meanwhile. */
  superOnShowLockUpdateResultPop(updateType: number): void {
    this.cancelManageUpdateResultInterval();
    this.pageView.showManageUpdateResultPop(updateType, MANAGE_UPDATE_RESULT_POP_COUNT);
    this.stopUpdateCountdown = this.countDown(MANAGE_UPDATE_RESULT_POP_COUNT, (left) => {
      if (left > 0) {
        this.pageView.showManageUpdateResultPop(updateType, left);
      } else {
        this.pageView.exitManage();
      }
    });
  }

  cancelManageUpdateResultInterval(): void {
    this.stopUpdateCountdown();
  }
}
