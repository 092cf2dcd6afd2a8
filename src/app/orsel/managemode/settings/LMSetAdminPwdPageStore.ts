import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { NewPassword } from '@orsel/framework/widgets/NewPassword';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { SetController } from '@orsel/lockchannel/SetController';
import { runInAction } from 'mobx';

export class LMSetAdminPwdPageStore extends ManagedLockStore {
  readonly name = 'LMSetAdminPwdPageStore';
  readonly entry = new NewPassword(this, {
    prompts: ['请输入管理密码', '请再次输入管理密码'],
    save: (password) => this.save(password),
  });

  override componentDidMount(): void {
    this.forbidCapture();
  }

  private async save(password: string) {
    const code = await this.askToChange(
      () => SetController.getInstance().sendSetAdminPwd(password),
      ble.BLE_P_CMD_ADMIN_SET_PASSWORD_RET,
    );
    if (code === undefined) {
      this.entry.typeAgain();
    } else if (code === 0) {
      this.tellSuccess();
    } else {
      this.pageView.showWarnPopup({
        content: '管理密码设置失败',
        canBtnTxt: '取消',
        canBtnOnPress: () => this.pageView.goBack(),
        confirmBtnTxt: '重试',
        confirmBtnOnPress: this.entry.reset,
      });
    }
  }

  private tellSuccess() {
    runInAction(() => {
      if (this.lock) {
        this.lock.initSet = true;
      }
    });
    this.pageView.showWarnPopup({
      content: '管理密码已生效',
      cancelable: false,
      confirmBtnTxt: '确定',
      confirmBtnOnPress: () => this.pageView.goBack(),
    });
  }
}
