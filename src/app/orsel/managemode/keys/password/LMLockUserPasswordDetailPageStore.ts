import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import type { ParamsOf } from '@orsel/framework/routes';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { UserController } from '@orsel/lockchannel/UserController';
import { askBefore } from '../../users/askBefore';
import { readUsers, thenRead } from '../../users/lockRecords';

const GONE: readonly (number | undefined)[] = [0, BleErrorCode.BLE_ERR_BIZ_USER_PASSWORD_NOT_EXIST];

export class LMLockUserPasswordDetailPageStore extends ManagedLockStore {
  readonly name = 'LMLockUserPasswordDetailPageStore';

  constructor(private readonly params: ParamsOf<'lockManagePasswordDetail'>) {
    super();
  }

  readonly change = (): void =>
    this.pageView.navigate('pwdSet', {
      lockUser: this.params.userInfo,
      updatePwd: true,
      reloadInfo: () =>
        this.pageView.showWarnPopup({ content: '开锁密码已生效', confirmBtnTxt: '确定' }),
    });

  readonly deletePassword = async (): Promise<void> => {
    const isMeant = await askBefore(
      this,
      '删除密码',
      '删除密码后，将无法使用此密码开启门锁。',
      '立即删除',
    );
    if (!isMeant) {
      return;
    }
    const { userInfo } = this.params;
    const { answer: code, reading } = await thenRead(
      this,
      this.ask(
        () => UserController.getInstance().sendDeletePasswordFromLock(userInfo.lockUserId),
        ble.BLE_P_CMD_USER_DEL_PASSWORD_RET,
        undefined,
        { isShown: true },
      ),
      () => readUsers(this, { isOptional: true }),
    );
    if (code === undefined) {
      // It may have deleted it all the same.
      await reading;
    }
    if (this.hasEnded) {
      return;
    }
    if (GONE.includes(code) || !userInfo.pwdEnable) {
      this.pageView.goBack();
    } else if (code !== undefined) {
      this.pageView.showHUDMessage('删除失败');
    }
  };
}
