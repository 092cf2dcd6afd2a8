import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { promptForLockPassword } from '@orsel/framework/lock/promptForLockPassword';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { actionBound } from 'mobx';

export class CreateTempPwdGuidePageStore extends BasePageStore {
  readonly name = 'CreateTempPwdGuidePageStore';

  constructor(private readonly card: CardDeviceInfoModel) {
    super();
  }

  override componentDidMount(): void {
    this.preventScreenCapture();
    // Deletes passwords older than 30 days from the history, which `tolvinLocks()` provides for all lock
    // families. A failure doesn't matter here.
    tolvinLocks().deleteTempPwd30DaysAgo();
  }

  @actionBound async create(): Promise<void> {
    const lockPassword = await promptForLockPassword(this, this.card);
    if (lockPassword !== undefined) {
      // "Back" on the next screen then skips this one.
      this.pageView.replace('createTempPwd', { lockInfo: this.card, managePwd: lockPassword });
    }
  }
}
