import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import type { ParamsOf } from '@orsel/framework/routes';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { UserController } from '@orsel/lockchannel/UserController';
import { forgetLock } from '../forgetLock';
import { askBefore } from './askBefore';
import { changeUser, readUsers } from './lockRecords';

const users = () => UserController.getInstance();

export class LMLockUserInfoPageStore extends ManagedLockStore {
  readonly name = 'LMLockUserInfoPageStore';

  constructor(private readonly params: ParamsOf<'lockManageLockUserInfo'>) {
    super();
  }

  get user() {
    return this.params.userInfo;
  }

  readonly setUpload = (on: boolean): Promise<unknown> =>
    changeUser(this, () => users().sendChangeUserUploadUnlockRecordFromLock(on, this.user));

  readonly suspendOrResume = async (): Promise<void> => {
    const enable = this.user.forbidden;
    const isMeant = enable
      ? await askBefore(this, '恢复使用', '恢复使用后，该用户将能够开启门锁。', '立即恢复')
      : await askBefore(this, '暂停使用', '暂停使用后，该用户将无法开启门锁。', '立即暂停');
    if (isMeant) {
      await changeUser(this, () => users().sendEnableOrDisableLockUserFromLock(enable, this.user));
    }
  };

  readonly deleteUser = async (): Promise<void> => {
    const isMeant = await askBefore(
      this,
      '删除用户',
      '删除用户时，将同时删除该用户下的密码、指纹、手机、卡扣钥匙。',
      '立即删除',
    );
    if (!isMeant) {
      return;
    }
    const answer = await this.ask(
      () => users().sendDeleteUserFromLock(this.user.lockUserId),
      ble.BLE_P_CMD_USER_DELETE_RET,
    );
    if (answer?.retCode) {
      this.pageView.showHUDMessage('删除失败');
    }
    if (answer?.retCode !== 0) {
      return;
    }
    if (answer.admCurPhoneDel !== 0) {
      forgetLock();
    }
    await readUsers(this, { isOptional: true });
    this.params.goBack();
  };
}
