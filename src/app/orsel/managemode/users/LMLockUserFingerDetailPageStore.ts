import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import type { ParamsOf } from '@orsel/framework/routes';
import { managedUsers } from '@orsel/lockchannel/UserController';
import { actionBound } from 'mobx';
import { changeKey, deleteKey } from './changes';
import { askBefore } from './confirmDangerousAction';
import { Renaming } from './names';

export class LMLockUserFingerDetailPageStore extends ManagedLockStore {
  readonly name = 'LMLockUserFingerDetailPageStore';
  readonly renaming: Renaming;

  constructor(private readonly finger: ParamsOf<'lockManageFingerDetail'>) {
    super();
    const { keyInfo } = finger;
    this.renaming = new Renaming(this, {
      name: keyInfo.displayName,
      rename: (name) =>
        changeKey(this, finger, () => managedUsers().sendChangeKeyNameFromLock(keyInfo, name), {
          name,
          done: '已保存',
        }),
    });
  }

  @actionBound async deleteFinger(): Promise<void> {
    const isMeant = await askBefore(
      this,
      '删除指纹',
      '删除指纹后，将无法使用此指纹开启门锁',
      '立即删除',
    );
    if (isMeant) {
      await deleteKey(this, this.finger);
    }
  }
}
