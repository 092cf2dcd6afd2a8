import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import type { ParamsOf } from '@orsel/framework/routes';
import { orderThenRead } from '@orsel/lockchannel/lockCommands';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { managedUsers } from '@orsel/lockchannel/UserController';
import { actionBound } from 'mobx';
import { endOf } from '../resultFormatter';
import { changeUser } from './changes';
import { askBefore } from './confirmDangerousAction';
import { lockUser, readUsers } from './lockRecords';

export class LMLockUserInfoPageStore extends ManagedLockStore {
  readonly name = 'LMLockUserInfoPageStore';

  constructor(private readonly params: ParamsOf<'lockManageLockUserInfo'>) {
    super();
  }

  get user() {
    return this.params.userInfo;
  }

  @actionBound setUpload(on: boolean): Promise<unknown> {
    return changeUser(
      this,
      this.user,
      () => managedUsers().sendChangeUserUploadUnlockRecordFromLock(on, this.user),
      { name: this.user.userName, done: `已${on ? '开启' : '关闭'}上传开锁记录` },
    );
  }

  @actionBound async suspendOrResume(): Promise<void> {
    const enable = this.user.forbidden;
    const isMeant = enable
      ? await askBefore(this, '恢复使用', '恢复使用后，该用户将能够开启门锁。', '立即恢复')
      : await askBefore(this, '暂停使用', '暂停使用后，该用户将无法开启门锁。', '立即暂停');
    if (isMeant) {
      await changeUser(
        this,
        this.user,
        () => managedUsers().sendEnableOrDisableLockUserFromLock(enable, this.user),
        { name: this.user.userName, done: enable ? '已恢复使用' : '已暂停使用' },
      );
    }
  }

  @actionBound async deleteUser(): Promise<void> {
    const isMeant = await askBefore(
      this,
      '删除用户',
      '删除用户时，将同时删除该用户下的密码、指纹、手机、卡扣钥匙。',
      '立即删除',
    );
    if (!isMeant) {
      return;
    }
    const { lockUserId, userName } = this.user;
    const order = orderThenRead(
      () => managedUsers().sendDeleteUserFromLock(lockUserId),
      ble.BLE_P_CMD_USER_DELETE_RET,
      readUsers,
      () => (lockUser(lockUserId) ? undefined : { data: { retCode: 0, admCurPhoneDel: 0 } }),
    );
    const told = endOf(userName, '已删除', '删除失败');
    const answer = await this.answerOf(order, {
      // A second order finds nobody any more, which is no failure.
      done: (late) => told(lockUser(lockUserId) ? late : 0),
    });
    if (answer?.retCode === 0) {
      // The user's detail below closes by itself.
      this.pageView.goBack();
    } else if (answer && lockUser(lockUserId)) {
      this.pageView.showHUDMessage('删除失败');
    }
  }
}
