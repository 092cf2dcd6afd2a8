import { EventType } from '@orsel/foundation/constants/EventType';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import type { ParamsOf } from '@orsel/framework/routes';
import type { LockUserRecord } from '@orsel/lockchannel/records/LockUserRecord';
import { managedUsers } from '@orsel/lockchannel/UserController';
import { actionBound } from 'mobx';
import { changeKey, deleteKey } from './changes';
import { askBefore } from './confirmDangerousAction';
import { lookOfKey } from './keyTypeInfo';
import { lockUser } from './lockRecords';

/** A phone or a card of a user. */
export class LMLockKeyDetailPageStore extends ManagedLockStore {
  readonly name = 'LMLockKeyDetailPageStore';

  constructor(private readonly params: ParamsOf<'lockManageLockKeyDetail'>) {
    super();
  }

  get key() {
    return this.params.keyInfo;
  }

  get look() {
    return lookOfKey(this.key, this.params.keyType);
  }

  /** Whoever has the key now. */
  get owner(): LockUserRecord {
    return lockUser(this.key.lockUserId) ?? this.params.userInfo;
  }

  override componentDidMount(): void {
    // A user who was made for this key.
    this.addListener(EventType.EVENT_TYPE_ON_ADD_USER_SUCCESS, this.giveTo);
  }

  @actionBound giveTo(user: LockUserRecord): Promise<boolean> {
    return this.change(
      () => managedUsers().sendKeyChangeUserFromLock(this.key, user),
      `已转给${user.userName}`,
      user.lockUserId,
    );
  }

  private change(send: () => Operation<unknown>, done: string, owner?: number) {
    const words = { name: this.key.displayName, done, complaint: '操作失败' };
    return changeKey(this, this.params, send, words, owner);
  }

  @actionBound async disableOrEnable(): Promise<void> {
    const { name } = this.look;
    const enable = this.key.forbidden;
    const isMeant = enable
      ? await askBefore(this, `启用${name}`, `${name}恢复启用后，将能够打开此门锁。`, '立即启用')
      : await askBefore(this, `禁用${name}`, `${name}被禁用期间，将无法打开此门锁。`, '立即禁用');
    if (isMeant) {
      await this.change(
        () => managedUsers().sendEnableOrDisableKeyFromLock(this.key, enable),
        enable ? '已启用' : '已禁用',
      );
    }
  }

  @actionBound async deleteKey(): Promise<void> {
    const { name } = this.look;
    const isMeant = await askBefore(
      this,
      `删除${name}`,
      `删除${name}后，将无法使用此${name}开启门锁。`,
      '立即删除',
    );
    if (isMeant) {
      await deleteKey(this, this.params);
    }
  }
}
