import { Icon } from '@components/Icon';
import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { ignoreWhilePending } from '@orsel/framework/ignoreWhilePending';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import type { ParamsOf } from '@orsel/framework/routes';
import { NewPassword } from '@orsel/framework/widgets/NewPassword';
import { inChinese } from '@orsel/i18n/inChinese';
import { managedKeys } from '@orsel/lockchannel/KeyAuthController';
import { sendLockCommandAndRefresh } from '@orsel/lockchannel/lockCommands';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { resultFormatter } from '../../resultFormatter';
import { findLockUser, readUsers } from '../../users/lockRecords';

export class LMPwdSetPageStore extends ManagedLockStore {
  readonly name = 'LMPwdSetPageStore';
  readonly entry = new NewPassword(this, {
    prompts: ['请输入开锁密码', '请再次输入开锁密码'],
    save: ignoreWhilePending((password: string) => this.save(password)),
  });

  constructor(private readonly params: ParamsOf<'pwdSet'>) {
    super();
  }

  private async save(password: string) {
    const { lockUserId, userName } = this.params.lockUser;
    const hasPassword = () => findLockUser(lockUserId)?.pwdEnable;
    // The lock only reports whether a user has a password. So after a lost answer, the app can detect a first
    // password, but not a changed one.
    let isFirstPassword = false;
    const change = sendLockCommandAndRefresh(
      () => {
        // Checked only now, because an earlier command may have just set a password.
        isFirstPassword = hasPassword() === false;
        return managedKeys().sendSetUserLockPwd(password, lockUserId);
      },
      ble.BLE_P_CMD_USER_SET_PASSWORD_RET,
      readUsers,
      () => (isFirstPassword && hasPassword() ? { data: 0 } : undefined),
    );
    const code = await this.waitForAnswer(change, {
      messageIfUserLeft: resultFormatter(`${userName}刚才的密码`, '已设置', '设置失败'),
      timeoutMessage: '门锁没有回应。新密码可能已生效，请重新设置。',
      onDismiss: this.entry.reset,
    });
    if (code === 0) {
      this.openNextPage();
    } else if (code !== undefined) {
      this.showError(code);
    } else if (!this.pendingTasks.isInCancelledTask) {
      // Not after a cancel: `onDismiss` has then reset the whole form, and the user may be typing again.
      this.entry.clearSecondInput();
    }
  }

  private openNextPage() {
    const { updatePwd, onChanged } = this.params;
    if (updatePwd) {
      onChanged?.();
      this.pageView.goBack();
    } else {
      this.pageView.replace('authKeyResult', {
        authType: ble.SELECT_AUTH_PWD,
        keyTypeName: '密码',
      });
    }
  }

  private showError(code: number) {
    const isTaken = code === BleErrorCode.BLE_ERR_BIZ_USER_PASSWORD_CONFLICT;
    showPopupAndGoBack(
      this.pageView,
      {
        warnIcon: <Icon name="alertCircleOutline" size={50} color={COLOR.COLOR_E9BD06} />,
        content: isTaken ? '已存在相似密码，请重新设置' : '用户密码设置失败',
        confirmBtnTxt: inChinese.confirm,
      },
      // Instead of going back, the user can enter another password.
      isTaken ? this.entry.reset : undefined,
    );
  }
}
