import { EventType } from '@orsel/foundation/constants/EventType';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import type { ParamsOf } from '@orsel/framework/routes';
import type { LockUserRecord } from '@orsel/lockchannel/records/LockUserRecord';
import { managedUsers } from '@orsel/lockchannel/UserController';
import { actionBound } from 'mobx';
import { confirmDangerousAction } from './confirmDangerousAction';
import { keyLabel } from './keyTypeInfo';
import { changeKey, deleteKeyAndGoBack } from './lockRecordChanges';
import { findLockUser } from './lockRecords';

/** Details of a phone or card. */
export class LMLockKeyDetailPageStore extends ManagedLockStore {
  readonly name = 'LMLockKeyDetailPageStore';

  constructor(private readonly params: ParamsOf<'lockManageLockKeyDetail'>) {
    super();
  }

  get key() {
    return this.params.keyInfo;
  }

  get label() {
    return keyLabel(this.key, this.params.keyType);
  }

  /** The current owner, who may have changed since the screen was opened. */
  get owner(): LockUserRecord {
    return findLockUser(this.key.lockUserId) ?? this.params.userInfo;
  }

  override componentDidMount(): void {
    // Emitted when the user has created a new owner for this key.
    this.addListener(EventType.EVENT_TYPE_ON_ADD_USER_SUCCESS, this.changeOwner);
  }

  @actionBound changeOwner(user: LockUserRecord): Promise<boolean> {
    return this.change(
      () => managedUsers().sendKeyChangeUserFromLock(this.key, user),
      `已转给${user.userName}`,
      user.lockUserId,
    );
  }

  private change(send: () => Operation<unknown>, successText: string, newOwnerId?: number) {
    const texts = { name: this.key.displayName, successText, failureText: '操作失败' };
    return changeKey(this, this.params, send, texts, newOwnerId);
  }

  @actionBound async disableOrEnable(): Promise<void> {
    const { name } = this.label;
    const shouldEnable = this.key.forbidden;
    const isConfirmed = shouldEnable
      ? await confirmDangerousAction(
          this,
          `启用${name}`,
          `${name}恢复启用后，将能够打开此门锁。`,
          '立即启用',
        )
      : await confirmDangerousAction(
          this,
          `禁用${name}`,
          `${name}被禁用期间，将无法打开此门锁。`,
          '立即禁用',
        );
    if (isConfirmed) {
      await this.change(
        () => managedUsers().sendEnableOrDisableKeyFromLock(this.key, shouldEnable),
        shouldEnable ? '已启用' : '已禁用',
      );
    }
  }

  @actionBound async deleteKey(): Promise<void> {
    const { name } = this.label;
    const isConfirmed = await confirmDangerousAction(
      this,
      `删除${name}`,
      `删除${name}后，将无法使用此${name}开启门锁。`,
      '立即删除',
    );
    if (isConfirmed) {
      await deleteKeyAndGoBack(this, this.params);
    }
  }
}
