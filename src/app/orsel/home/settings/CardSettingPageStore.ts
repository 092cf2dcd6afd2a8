import { confirmSignOut } from '@orsel/account/confirmSignOut';
import { signOutQuestion } from '@orsel/account/settings/signOutQuestion';
import { AccountController } from '@orsel/cloud/account/AccountController';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { Config } from '@orsel/foundation/session/Config';
import { BasePageStore } from '@orsel/framework/BasePageStore';

export class CardSettingPageStore extends BasePageStore {
  /** The place of the other settings screen's store, which is never open beside this one. */
  readonly name = 'SettingPageStore';

  protected override results = {
    [DomainType.ACCOUNT_CONTROL_REVOKE_ACCOUNT_REQ]: (answer: number) =>
      answer === 0 ? this.toRevokeAccountPage() : this.tellOfDevices(),
    [DomainType.ACCOUNT_LOGOUT]: () => this.pageView.toLoginPage(),
  };

  readonly logout = () => confirmSignOut(this, signOutQuestion);

  readonly askToRevoke = () =>
    this.pageView.showWarnPopup({
      headerTitle: '注销账号',
      content: `请问您是否确认要注销此账号：${Config.getInstance().getAccount()}`,
      canBtnTxt: '取消',
      confirmBtnTxt: '确定',
      confirmBtnOnPress: () => {
        this.pageView.showHUDLoading({ delay: 0 });
        AccountController.getInstance().revokeAccountReq(this);
      },
    });

  private toRevokeAccountPage() {
    this.pageView.hiddenActionSheetPopup();
    this.pageView.navigate('revokeAccount');
  }

  private tellOfDevices() {
    this.pageView.showWarnPopup({
      headerTitle: '注销账号',
      content: '您账户名下还有未删除的设备，需要您手动删除',
      canBtnTxt: '取消',
      confirmBtnTxt: '确定',
    });
  }
}
