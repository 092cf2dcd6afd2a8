import { DomainType } from '@orsel/foundation/constants/DomainType';
import { Config } from '@orsel/foundation/session/Config';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';
import { observable } from 'mobx';
import { confirmSignOut } from '../confirmSignOut';
import { signOutQuestion } from './signOutQuestion';

export class SettingPageStore extends BasePageStore {
  readonly name = 'SettingPageStore';
  /** As the cloud keeps it. */
  @observable accessor isOpenQuick = Config.getInstance().getQuickUnlock();

  protected override results = {
    [DomainType.SET_REMOTE_QUICK_UNLOCK]: (isOpenQuick: boolean) => {
      this.isOpenQuick = isOpenQuick;
      // What the phone calls out to locks at the moment goes by the former setting.
      LocalManagerController.getInstance().stopAdvertising(null);
    },
    [DomainType.ACCOUNT_LOGOUT]: () => this.pageView.toLoginPage(),
  };

  readonly updateIsOpenQuick = (isOpenQuick: boolean) => {
    this.pageView.showHUDLoading();
    LocalManagerController.getInstance().setRemoteQuickUnLock(this, isOpenQuick);
  };

  readonly logout = () => confirmSignOut(this, signOutQuestion);
}
