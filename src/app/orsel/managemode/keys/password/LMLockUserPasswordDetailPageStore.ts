import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import type { ParamsOf } from '@orsel/framework/routes';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { managedUsers } from '@orsel/lockchannel/UserController';
import { actionBound } from 'mobx';
import { tell } from '../../tell';
import { askBefore } from '../../users/askBefore';
import { readUsers, thenRead } from '../../users/lockRecords';

const GONE: readonly (number | undefined)[] = [0, BleErrorCode.BLE_ERR_BIZ_USER_PASSWORD_NOT_EXIST];

export class LMLockUserPasswordDetailPageStore extends ManagedLockStore {
  readonly name = 'LMLockUserPasswordDetailPageStore';

  constructor(private readonly params: ParamsOf<'lockManagePasswordDetail'>) {
    super();
  }

  @actionBound change(): void {
    this.pageView.navigate('pwdSet', {
      lockUser: this.params.userInfo,
      updatePwd: true,
      tellChanged: () => tell(this.pageView, '开锁密码已生效'),
    });
  }

  @actionBound async deletePassword(): Promise<void> {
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
    const order = managedLock().questions.ask(
      () => managedUsers().sendDeletePasswordFromLock(userInfo.lockUserId),
      ble.BLE_P_CMD_USER_DEL_PASSWORD_RET,
    );
    const code = await this.answerOf(thenRead(order, readUsers));
    if (GONE.includes(code)) {
      this.pageView.goBack();
    } else if (code !== undefined) {
      this.pageView.showHUDMessage('删除失败');
    }
  }
}
