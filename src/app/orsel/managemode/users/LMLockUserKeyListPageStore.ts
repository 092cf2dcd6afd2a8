import { EventType } from '@orsel/foundation/constants/EventType';
import { type LockReactions, ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import type { ParamsOf } from '@orsel/framework/routes';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { LockKeyRecord } from '@orsel/lockchannel/records/LockKeyRecord';
import { observable, observableRef, runInAction } from 'mobx';
import { readKeys } from './lockRecords';
import { whenInFront } from './whenInFront';

/** Milliseconds that the lock takes to store a new finger. */
const STORING = 500;

export class LMLockUserKeyListPageStore extends ManagedLockStore {
  readonly name = 'LMLockUserKeyListPageStore';
  /** Nothing before the lock has told them. */
  @observableRef accessor keys: readonly LockKeyRecord[] | undefined;
  @observable accessor hasFailed = false;

  constructor(private readonly params: ParamsOf<'lockManageKeyList'>) {
    super();
  }

  protected override readonly lockMessages: LockReactions = {
    // One that came too late for `load`, too.
    [ble.BLE_P_CMD_KEY_LIST_RET]: (keys) => {
      if (keys[0]?.lockUserId === this.params.userInfo.lockUserId) {
        this.keys = keys;
      }
    },
  };

  override componentDidMount(): void {
    whenInFront(this, this.load);
    this.addListener(EventType.EVENT_TYPE_ON_ADD_KEY_SUCCESS, (kind) => {
      if (kind === ble.SELECT_AUTH_FINGER) {
        this.after(STORING, () => this.load());
      }
    });
  }

  readonly load = async (): Promise<void> => {
    const { userInfo, keyType } = this.params;
    // Where there is nothing to show, the screen says why.
    const options = { isOptional: !this.keys };
    const keys = await readKeys(this, userInfo.lockUserId, keyType, options);
    runInAction(() => {
      this.hasFailed = !keys;
      this.keys = keys ?? this.keys;
    });
  };
}
