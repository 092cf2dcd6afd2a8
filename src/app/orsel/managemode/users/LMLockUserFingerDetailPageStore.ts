import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import type { ParamsOf } from '@orsel/framework/routes';
import { managedUsers } from '@orsel/lockchannel/UserController';
import { actionBound } from 'mobx';
import { confirmDangerousAction } from './confirmDangerousAction';
import { changeKey, deleteKeyAndGoBack } from './lockRecordChanges';
import { RenameForm } from './names';

export class LMLockUserFingerDetailPageStore extends ManagedLockStore {
  readonly name = 'LMLockUserFingerDetailPageStore';
  readonly renameForm: RenameForm;

  constructor(private readonly params: ParamsOf<'lockManageFingerDetail'>) {
    super();
    const { keyInfo } = params;
    this.renameForm = new RenameForm(this, {
      name: keyInfo.displayName,
      rename: (name) =>
        changeKey(this, params, () => managedUsers().sendChangeKeyNameFromLock(keyInfo, name), {
          name,
          successText: '已保存',
        }),
    });
  }

  @actionBound async deleteFinger(): Promise<void> {
    const isConfirmed = await confirmDangerousAction(
      this,
      '删除指纹',
      '删除指纹后，将无法使用此指纹开启门锁',
      '立即删除',
    );
    if (isConfirmed) {
      await deleteKeyAndGoBack(this, this.params);
    }
  }
}
