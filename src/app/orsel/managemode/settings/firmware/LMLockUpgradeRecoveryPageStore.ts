import { millisecondToTime } from '@orsel/foundation/utils/DateTimeUtils';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { observable } from 'mobx';

export class LMLockUpgradeRecoveryPageStore extends BasePageStore {
  readonly name = 'LMLockUpgradeRecoveryPageStore';
  /** What the lock usually needs. It doesn't tell how far it is. */
  readonly minutes = tolvinLocks().isNormalF8Lock() ? 2 : 1;
  @observable private accessor seconds = this.minutes * 60;

  /** "01:59" */
  get left(): string {
    return millisecondToTime(this.seconds);
  }

  override componentDidMount(): void {
    this.countDown(this.seconds, (left) => {
      this.seconds = left;
      if (left === 0) {
        this.pageView.goBack();
      }
    });
  }
}
