import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import type { ParamsOf } from '@orsel/framework/routes';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { managedUsers } from '@orsel/lockchannel/UserController';
import { changeKey, changeUser } from './changes';
import { Renaming } from './names';

export class LMLockUserChangeNamePageStore extends ManagedLockStore {
  readonly name = 'LMLockUserChangeNamePageStore';
  readonly renaming: Renaming;

  constructor(params: ParamsOf<'lockManageChangeName'>) {
    super();
    if (params.type === 'user') {
      const { userInfo } = params;
      const { lockUsers = [] } = managedLock();
      this.renaming = new Renaming(this, {
        name: userInfo.userName,
        taken: lockUsers.map(({ userName }) => userName),
        rename: (name) =>
          changeUser(
            this,
            userInfo,
            () => managedUsers().sendChangeUserNameFromLock(userInfo, name),
            { name, done: '已保存' },
          ),
      });
    } else {
      const { keyInfo, keys } = params;
      this.renaming = new Renaming(this, {
        name: keyInfo.displayName,
        taken: keys.map(({ displayName }) => displayName),
        rename: (name) =>
          changeKey(this, params, () => managedUsers().sendChangeKeyNameFromLock(keyInfo, name), {
            name,
            done: '已保存',
          }),
      });
    }
  }
}
