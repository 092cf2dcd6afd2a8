import { AccountController } from '@orsel/cloud/account/AccountController';
import { Config } from '@orsel/foundation/session/Config';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { strings } from '@orsel/i18n/strings';

const CODE_LENGTH = 6;

export class RevokeAccountPageStore extends BasePageStore {
  readonly name = 'RevokeAccountPageStore';

  /** Asks once more, naming the account. */
  askToRevoke(code: string) {
    if (code.length < CODE_LENGTH) {
      this.pageView.showHUDMessage(strings('revokeAccountPage.smsIsEmptyTip'));
      return;
    }
    const account = Config.getInstance().getAccount();
    this.pageView.showWarnPopup({
      headerTitle: strings('revokeAccountPage.accountRestTxt'),
      content: strings('revokeAccountPage.accountRestConfirmContent', { account }),
      cancelable: false,
      canBtnTxt: strings('common.cancelTxt'),
      confirmBtnTxt: strings('common.confirmTxt'),
      confirmBtnOnPress: () => this.revokeAccount(code),
    });
  }

  private revokeAccount(code: string) {
    return this.whileLoading(
      this.request(AccountController.getInstance().revokeAccount(code), () =>
        this.pageView.toLoginPage(),
      ),
      { delay: 0 },
    );
  }
}
