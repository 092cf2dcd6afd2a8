import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { millisecondToTime } from '@orsel/foundation/utils/DateTimeUtils';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { observable } from 'mobx';

export class LMLockUpgradeRecoveryPageStore extends BasePageStore {
  readonly name = 'LMLockUpgradeRecoveryPageStore';
  /**
   * Estimated duration of the firmware upgrade or restore, longer for F8 and F8C locks. The lock doesn't
   * report its progress.
   */
  readonly minutes = tolvinLocks().isNormalF8Lock() ? 2 : 1;
  @observable private accessor secondsLeft = this.minutes * 60;

  /** Formatted as "01:59". `millisecondToTime` takes seconds. */
  get timeLeft(): string {
    return millisecondToTime(this.secondsLeft);
  }

  override componentDidMount(): void {
    // On close, refreshes the device list, where the lock may still have a badge for the new firmware.
    this.untilUnmount(() => AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE));
    this.countDown(this.secondsLeft, (left) => {
      this.secondsLeft = left;
      if (left === 0) {
        this.pageView.goBack();
      }
    });
  }
}
