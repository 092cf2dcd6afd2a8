import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import type { ParamsOf } from '@orsel/framework/routes';
import { sendLockCommandAndRefresh } from '@orsel/lockchannel/lockCommands';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { managedUsers } from '@orsel/lockchannel/UserController';
import { actionBound } from 'mobx';
import { showInfoPopup } from '../../showInfoPopup';
import { confirmDangerousAction } from '../../users/confirmDangerousAction';
import { leaveAfterDeletion } from '../../users/lockRecordChanges';
import { findLockUser, readUsers } from '../../users/lockRecords';

const SUCCESS_CODES: readonly number[] = [0, BleErrorCode.BLE_ERR_BIZ_USER_PASSWORD_NOT_EXIST];

export class LMLockUserPasswordDetailPageStore extends ManagedLockStore {
  readonly name = 'LMLockUserPasswordDetailPageStore';

  constructor(private readonly params: ParamsOf<'lockManagePasswordDetail'>) {
    super();
  }

  @actionBound changePassword(): void {
    this.pageView.navigate('pwdSet', {
      lockUser: this.params.userInfo,
      updatePwd: true,
      onChanged: () => showInfoPopup(this.pageView, '开锁密码已生效'),
    });
  }

  @actionBound async deletePassword(): Promise<void> {
    const isConfirmed = await confirmDangerousAction(
      this,
      '删除密码',
      '删除密码后，将无法使用此密码开启门锁。',
      '立即删除',
    );
    if (!isConfirmed) {
      return;
    }
    const { lockUserId, userName } = this.params.userInfo;
    const deletion = sendLockCommandAndRefresh(
      () => managedUsers().sendDeletePasswordFromLock(lockUserId),
      ble.BLE_P_CMD_USER_DEL_PASSWORD_RET,
      readUsers,
      // If the answer is lost, this state proves that the lock has deleted the password.
      () => (findLockUser(lockUserId)?.pwdEnable === false ? { data: 0 } : undefined),
    );
    await leaveAfterDeletion(this, deletion, `${userName}的密码`, SUCCESS_CODES);
  }
}
