import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import type { ParamsOf } from '@orsel/framework/routes';
import { sendLockCommandAndRefresh } from '@orsel/lockchannel/lockCommands';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { managedUsers } from '@orsel/lockchannel/UserController';
import { actionBound } from 'mobx';
import { resultFormatter } from '../resultFormatter';
import { confirmDangerousAction } from './confirmDangerousAction';
import { changeUser } from './lockRecordChanges';
import { findLockUser, readUsers } from './lockRecords';

export class LMLockUserInfoPageStore extends ManagedLockStore {
  readonly name = 'LMLockUserInfoPageStore';

  constructor(private readonly params: ParamsOf<'lockManageLockUserInfo'>) {
    super();
  }

  get user() {
    return this.params.userInfo;
  }

  @actionBound setLogUpload(on: boolean): Promise<unknown> {
    return changeUser(
      this,
      this.user,
      () => managedUsers().sendChangeUserUploadUnlockRecordFromLock(on, this.user),
      { name: this.user.userName, successText: `已${on ? '开启' : '关闭'}上传开锁记录` },
    );
  }

  @actionBound async suspendOrResume(): Promise<void> {
    const shouldEnable = this.user.forbidden;
    const isConfirmed = shouldEnable
      ? await confirmDangerousAction(
          this,
          '恢复使用',
          '恢复使用后，该用户将能够开启门锁。',
          '立即恢复',
        )
      : await confirmDangerousAction(
          this,
          '暂停使用',
          '暂停使用后，该用户将无法开启门锁。',
          '立即暂停',
        );
    if (isConfirmed) {
      await changeUser(
        this,
        this.user,
        () => managedUsers().sendEnableOrDisableLockUserFromLock(shouldEnable, this.user),
        { name: this.user.userName, successText: shouldEnable ? '已恢复使用' : '已暂停使用' },
      );
    }
  }

  @actionBound async deleteUser(): Promise<void> {
    const isConfirmed = await confirmDangerousAction(
      this,
      '删除用户',
      '删除用户时，将同时删除该用户下的密码、指纹、手机、卡扣钥匙。',
      '立即删除',
    );
    if (!isConfirmed) {
      return;
    }
    const { lockUserId, userName } = this.user;
    const deletion = sendLockCommandAndRefresh(
      () => managedUsers().sendDeleteUserFromLock(lockUserId),
      ble.BLE_P_CMD_USER_DELETE_RET,
      readUsers,
      // If the answer is lost, the missing user proves the deletion. `admCurPhoneDel: 0` assumes that this
      // phone's key wasn't deleted.
      () => (findLockUser(lockUserId) ? undefined : { data: { retCode: 0, admCurPhoneDel: 0 } }),
    );
    const formatResult = resultFormatter(userName, '已删除', '删除失败');
    const answer = await this.waitForAnswer(deletion, {
      // If the user is gone, an error code only means that an earlier command has already deleted them.
      messageIfUserLeft: (lateAnswer) => formatResult(findLockUser(lockUserId) ? lateAnswer : 0),
    });
    // `goBack` only has an effect if the list of users couldn't be read. Otherwise, `LMLockUserDetailPage` has
    // already closed this screen.
    if (answer?.retCode === 0) {
      this.pageView.goBack();
    } else if (answer && findLockUser(lockUserId)) {
      this.pageView.showHUDMessage('删除失败');
    }
  }
}
