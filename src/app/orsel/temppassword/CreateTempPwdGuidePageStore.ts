import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { locks } from '@orsel/foundation/constants/locks';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { lockPasswordTitle } from '@orsel/framework/lock/askLockPassword';
import { GeneralLocalManagerController } from '@orsel/generallock/GeneralLocalManagerController';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';

export class CreateTempPwdGuidePageStore extends BasePageStore {
  readonly name = 'CreateTempPwdGuidePageStore';

  constructor(private readonly card: CardDeviceInfoModel) {
    super();
  }

  override componentDidMount(): void {
    this.forbidCapture();
    // Whether old ones could be forgotten concerns nobody here.
    LocalManagerController.getInstance().deleteTempPwd30DaysAgo();
  }

  readonly create = async (): Promise<void> => {
    if (this.card.architectureType === locks.LOCK_ARCHITECTURE_TYPE.General) {
      const state = GeneralLocalManagerController.getInstance().getPasswordState(this.card);
      await this.request(state);
      if ((await state).failure || this.isLeft) {
        return;
      }
    }
    const title = lockPasswordTitle(this.card);
    const lockPassword = await this.pageView.showKeyboard({ title });
    if (lockPassword !== undefined) {
      // Back from there leads past this screen.
      this.pageView.replace('createTempPwd', { lockInfo: this.card, managePwd: lockPassword });
    }
  };
}
