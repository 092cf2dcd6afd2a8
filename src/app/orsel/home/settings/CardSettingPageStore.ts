import { confirmSignOut } from '@orsel/account/confirmSignOut';
import { AccountController } from '@orsel/cloud/account/AccountController';
import { Config } from '@orsel/foundation/session/Config';
import { BasePageStore } from '@orsel/framework/BasePageStore';

export class CardSettingPageStore extends BasePageStore {
  /** The place of the other settings screen's store, which is never open beside this one. */
  readonly name = 'SettingPageStore';

  readonly logout = () => confirmSignOut(this);

  readonly askToRevoke = () =>
    this.pageView.showWarnPopup({
      headerTitle: '注销账号',
      content: `请问您是否确认要注销此账号：${Config.getInstance().getAccount()}`,
      canBtnTxt: '取消',
      confirmBtnTxt: '确定',
      confirmBtnOnPress: () => this.prepareToRevoke(),
    });

  private prepareToRevoke() {
    return this.whileLoading(
      this.request(AccountController.getInstance().revokeAccountReq(), (answer) =>
        answer === 0 ? this.toRevokeAccountPage() : this.tellOfDevices(),
      ),
      { delay: 0 },
    );
  }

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
