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
    // `tolvinLocks()` manages the history of all lock families.
    tolvinLocks().deleteTempPwd30DaysAgo();
  }

  @actionBound async create(): Promise<void> {
    const lockPassword = await promptForLockPassword(this, this.card);
    if (lockPassword !== undefined) {
      this.pageView.replace('createTempPwd', { lockInfo: this.card, managePwd: lockPassword });
    }
  }
}
