import { AppWideController } from '@orsel/appwide/AppWideController';
import { EventType } from '@orsel/foundation/constants/EventType';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import type { ParamsOf } from '@orsel/framework/routes';
import { BleMessageController } from '@orsel/lockchannel/BleMessageController';
import type { LockUserRecord } from '@orsel/lockchannel/records/LockUserRecord';
import { UserController } from '@orsel/lockchannel/UserController';
import { forgetLock } from '../forgetLock';
import { askBefore } from './askBefore';
import { lookOfKey } from './keyLooks';
import { changeKey, deleteKey, lockUser } from './lockRecords';

const users = () => UserController.getInstance();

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

  readonly giveTo = (user: LockUserRecord): Promise<boolean> =>
    changeKey(
      this,
      this.params,
      () => users().sendKeyChangeUserFromLock(this.key, user),
      '操作失败',
      user.lockUserId,
    );

  readonly disableOrEnable = async (): Promise<void> => {
    const { name } = this.look;
    const enable = this.key.forbidden;
    const isMeant = enable
      ? await askBefore(this, `启用${name}`, `${name}恢复启用后，将能够打开此门锁。`, '立即启用')
      : await askBefore(this, `禁用${name}`, `${name}被禁用期间，将无法打开此门锁。`, '立即禁用');
    if (isMeant) {
      const send = () => users().sendEnableOrDisableKeyFromLock(this.key, enable);
      await changeKey(this, this.params, send, '操作失败');
    }
  };

  readonly deleteKey = async (): Promise<void> => {
    const { name } = this.look;
    const isMeant = await askBefore(
      this,
      `删除${name}`,
      `删除${name}后，将无法使用此${name}开启门锁。`,
      '立即删除',
    );
    if (!isMeant) {
      return;
    }
    const isOwn = await this.isOfThisPhone();
    if (await deleteKey(this, this.params)) {
      if (isOwn) {
        forgetLock();
      }
      this.pageView.goBack();
    }
  };

  private async isOfThisPhone(): Promise<boolean> {
    const { selectLockDetail } = BleMessageController.getInstance();
    const { data: id } = await AppWideController.getInstance().getCerId(
      selectLockDetail?.useKeyType,
    );
    return !!id && id.toUpperCase() === this.key.keyId;
  }
}
