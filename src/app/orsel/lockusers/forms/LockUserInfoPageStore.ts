import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { askWhether } from '@orsel/framework/dialogs/askWhether';
import type { ParamsOf } from '@orsel/framework/routes';
import { SmartLockLocalController } from '@orsel/lockfamilies/SmartLockLocalController';
import { actionBound } from 'mobx';
import { isMaster } from './d1Users';

export class LockUserInfoPageStore extends BasePageStore {
  readonly name = 'LockUserInfoPageStore';

  constructor(private readonly params: ParamsOf<'lockUserInfo'>) {
    super();
  }

  get mayDelete(): boolean {
    const { lockInfo, userInfo } = this.params;
    return lockInfo.master && !isMaster(userInfo);
  }

  @actionBound async deleteUser(): Promise<void> {
    const { pageView, params } = this;
    const isMeant = await askWhether(pageView, {
      content: '确定删除该用户？',
      canBtnTxt: '取消',
      confirmBtnTxt: '删除',
    });
    if (isMeant) {
      const { lockInfo, userInfo } = params;
      const locks = SmartLockLocalController.getInstance();
      await this.request(locks.unbindLock(lockInfo.lockSn, userInfo.uid), () => {
        AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_LOCK_USER_LIST);
        pageView.goBack();
      });
    }
  }
}
