import { accounts } from '@orsel/cloud/account/AccountController';
import { Config } from '@orsel/foundation/session/Config';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { leaveAccount } from '@orsel/framework/confirmSignOut';
import { confirm } from '@orsel/framework/dialogs/confirm';
import { strings } from '@orsel/i18n/strings';

const CODE_LENGTH = 6;

export class RevokeAccountPageStore extends BasePageStore {
  readonly name = 'RevokeAccountPageStore';

  override componentDidMount(): void {
    this.preventScreenCapture();
  }

  /** Deletes the account, after a confirmation. */
  async revokeAccount(code: string) {
    if (code.length < CODE_LENGTH) {
      this.pageView.showHUDMessage(strings('revokeAccountPage.smsIsEmptyTip'));
      return;
    }
    const account = Config.getInstance().getAccount();
    const isConfirmed = await confirm(this.pageView, {
      headerTitle: strings('revokeAccountPage.accountRestTxt'),
      content: strings('revokeAccountPage.accountRestConfirmContent', { account }),
      isDestructive: true,
    });
    if (isConfirmed) {
      const successMessage = strings('done.deleted', { name: account });
      await leaveAccount(this, accounts().revokeAccount(code), successMessage);
    }
  }
}
