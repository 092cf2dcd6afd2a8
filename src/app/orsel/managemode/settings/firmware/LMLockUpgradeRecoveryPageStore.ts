import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { millisecondToTime } from '@orsel/foundation/utils/DateTimeUtils';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { observable } from 'mobx';

export class LMLockUpgradeRecoveryPageStore extends BasePageStore {
  readonly name = 'LMLockUpgradeRecoveryPageStore';
  /** Estimated, because the lock doesn't report its progress. */
  readonly minutes = tolvinLocks().isNormalF8Lock() ? 2 : 1;
  @observable private accessor secondsLeft = this.minutes * 60;

  /** Despite its name, `millisecondToTime` takes seconds. */
  get timeLeft(): string {
    return millisecondToTime(this.secondsLeft);
  }

  override componentDidMount(): void {
    // On close, refreshes the home screen, whose badge for new firmware may be outdated.
    this.addCleanup(() => AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE));
    this.countDown(this.secondsLeft, (left) => {
      this.secondsLeft = left;
      if (left === 0) {
        this.pageView.goBack();
      }
    });
  }
}
