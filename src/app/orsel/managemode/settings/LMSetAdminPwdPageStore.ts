import { askWhether } from '@orsel/framework/dialogs/confirm';
import { tellAndLeave } from '@orsel/framework/dialogs/showPopupAndGoBack';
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
    save: (password) => this.save(password),
  });

  private async save(password: string) {
    const code = await this.askToChange(
      () => managedSettings().sendSetAdminPwd(password),
      ble.BLE_P_CMD_ADMIN_SET_PASSWORD_RET,
      {
        done: (answer) => `刚才的${answer === 0 ? DONE : FAILED}`,
        onLeave: this.entry.reset,
      },
    );
    if (code === 0) {
      this.tellSuccess();
    } else if (code !== undefined) {
      await this.offerRetry();
    } else if (!this.ways.isGivenUp) {
      this.entry.typeAgain();
    }
  }

  private async offerRetry(): Promise<void> {
    const isWanted = await askWhether(this.pageView, {
      content: FAILED,
      canBtnTxt: inChinese.cancel,
      confirmBtnTxt: '重试',
    });
    if (isWanted) {
      this.entry.reset();
    } else {
      this.pageView.goBack();
    }
  }

  private tellSuccess() {
    managedLock().hasFactoryPassword = false;
    const news = { content: DONE, confirmBtnTxt: inChinese.confirm };
    tellAndLeave(this.pageView, news);
  }
}
