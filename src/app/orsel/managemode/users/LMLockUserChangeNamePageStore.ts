import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import type { ParamsOf } from '@orsel/framework/routes';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { managedUsers } from '@orsel/lockchannel/UserController';
import { changeKey, changeUser } from './lockRecordChanges';
import { RenameForm } from './names';

export class LMLockUserChangeNamePageStore extends ManagedLockStore {
  readonly name = 'LMLockUserChangeNamePageStore';
  readonly renameForm: RenameForm;

  constructor(params: ParamsOf<'lockManageChangeName'>) {
    super();
    if (params.type === 'user') {
      const { userInfo } = params;
      const { lockUsers = [] } = managedLock();
      this.renameForm = new RenameForm(this, {
        name: userInfo.userName,
        takenNames: lockUsers.map(({ userName }) => userName),
        rename: (name) =>
          changeUser(
            this,
            userInfo,
            () => managedUsers().sendChangeUserNameFromLock(userInfo, name),
            { name, successText: '已保存' },
          ),
      });
    } else {
      const { keyInfo, keys } = params;
      this.renameForm = new RenameForm(this, {
        name: keyInfo.displayName,
        takenNames: keys.map(({ displayName }) => displayName),
        rename: (name) =>
          changeKey(this, params, () => managedUsers().sendChangeKeyNameFromLock(keyInfo, name), {
            name,
            successText: '已保存',
          }),
      });
    }
  }
}
