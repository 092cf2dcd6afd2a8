import { settings } from '@orsel/foundation/settings';
import { confirm } from '@orsel/framework/dialogs/confirm';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { NewPassword } from '@orsel/framework/widgets/NewPassword';
import { inChinese } from '@orsel/i18n/inChinese';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { managedSettings } from '@orsel/lockchannel/SetController';

const DONE = '管理密码已生效';
const FAILED = '管理密码设置失败';

export class LMSetAdminPwdPageStore extends ManagedLockStore {
  readonly name = 'LMSetAdminPwdPageStore';
  readonly entry = new NewPassword(this, {
    prompts: ['请输入管理密码', '请再次输入管理密码'],
    factoryPassword: settings.initialAdminPassword,
    save: (password) => this.save(password),
  });

  private async save(password: string) {
    const code = await this.sendChange(
      () => managedSettings().sendSetAdminPwd(password),
      ble.BLE_P_CMD_ADMIN_SET_PASSWORD_RET,
      {
        messageIfUserLeft: (answer) => `刚才的${answer === 0 ? DONE : FAILED}`,
        timeoutMessage: '门锁没有回应。新密码可能已生效，请重新设置。',
        onDismiss: this.entry.reset,
      },
    );
    if (code === 0) {
      this.showSuccess();
    } else if (code !== undefined) {
      await this.offerRetry();
    } else if (!this.pendingTasks.isInCancelledTask) {
      // Not after a cancel: `onDismiss` has then reset the whole form, and the user may be typing again.
      this.entry.clearSecondInput();
    }
  }

  private async offerRetry(): Promise<void> {
    const isConfirmed = await confirm(this.pageView, {
      content: FAILED,
      canBtnTxt: inChinese.cancel,
      confirmBtnTxt: '重试',
    });
    if (isConfirmed) {
      this.entry.reset();
    } else {
      this.pageView.goBack();
    }
  }

  private showSuccess() {
    managedLock().hasFactoryPassword = false;
    const popup = { content: DONE, confirmBtnTxt: inChinese.confirm };
    showPopupAndGoBack(this.pageView, popup);
  }
}
