import { BasePageStore } from '@orsel/framework/BasePageStore';
import { confirm } from '@orsel/framework/dialogs/confirm';
import type { ParamsOf } from '@orsel/framework/routes';
import { inChinese } from '@orsel/i18n/inChinese';
import { strings } from '@orsel/i18n/strings';
import { d1Locks } from '@orsel/lockfamilies/SmartLockLocalController';
import { actionBound } from 'mobx';
import { isMaster } from './d1Users';

export class LockUserInfoPageStore extends BasePageStore {
  readonly name = 'LockUserInfoPageStore';

  constructor(private readonly params: ParamsOf<'lockUserInfo'>) {
    super();
  }

  get canDelete(): boolean {
    const { lockInfo, userInfo } = this.params;
    return lockInfo.master && !isMaster(userInfo);
  }

  @actionBound async deleteUser(): Promise<void> {
    const { pageView, params } = this;
    const isConfirmed = await confirm(pageView, {
      content: '确定删除该用户？',
      canBtnTxt: inChinese.cancel,
      confirmBtnTxt: '删除',
      isDestructive: true,
    });
    if (isConfirmed) {
      const { lockInfo, userInfo } = params;
      const deletion = d1Locks().unbindLock(lockInfo.lockSn, userInfo.uid);
      await this.submitChange(deletion, {
        messageIfUserLeft: strings('done.deleted', {
          name: userInfo.nickname || userInfo.phoneNumber,
        }),
        onSuccess: () => pageView.showHUDMessage('已删除该用户'),
      });
      if (!(await deletion).failure) {
        // Not in `onSuccess`, which isn't called if the user has dismissed the loading indicator.
        pageView.goBack();
      }
    }
  }
}
