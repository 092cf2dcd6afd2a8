import { accounts } from '@orsel/cloud/account/AccountController';
import { Config } from '@orsel/foundation/session/Config';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { confirmSignOut } from '@orsel/framework/confirmSignOut';
import { inChinese } from '@orsel/i18n/inChinese';
import { actionBound } from 'mobx';

export class CardSettingPageStore extends BasePageStore {
  /** `SettingPageStore` has the same name, but the two screens are never open at the same time. */
  readonly name = 'SettingPageStore';

  @actionBound logout() {
    confirmSignOut(this);
  }

  @actionBound confirmDeletion() {
    this.pageView.showWarnPopup({
      headerTitle: '注销账号',
      content: `请问您是否确认要注销此账号：${Config.getInstance().getAccount()}`,
      canBtnTxt: inChinese.cancel,
      confirmBtnTxt: inChinese.confirm,
      confirmBtnOnPress: () => this.requestDeletionCode(),
    });
  }

  private requestDeletionCode() {
    return this.showLoadingWhile(
      this.request(accounts().revokeAccountReq(), {
        // 0: the cloud has sent the SMS code. Otherwise, the account still has devices.
        onSuccess: (result) =>
          result === 0 ? this.toRevokeAccountPage() : this.showRemainingDevices(),
      }),
      { delay: 0 },
    );
  }

  private toRevokeAccountPage() {
    this.pageView.hiddenActionSheetPopup();
    this.pageView.navigate('revokeAccount');
  }

  private showRemainingDevices() {
    this.pageView.showWarnPopup({
      headerTitle: '注销账号',
      content: '您账户名下还有未删除的设备，需要您手动删除',
      canBtnTxt: inChinese.cancel,
      confirmBtnTxt: inChinese.confirm,
    });
  }
}
