import { EventType } from '@orsel/foundation/constants/EventType';
import { Loadable } from '@orsel/framework/Loadable';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import type { ParamsOf } from '@orsel/framework/routes';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { LockKeyRecord } from '@orsel/lockchannel/records/LockKeyRecord';
import { reaction } from 'mobx';
import { keyTypeInfo } from './keyTypeInfo';
import { readKeys } from './lockRecords';

/** The lock lists a new fingerprint only after this delay. */
const SAVE_DELAY_MS = 500;

export class LMLockUserKeyListPageStore extends ManagedLockStore {
  readonly name = 'LMLockUserKeyListPageStore';
  readonly keys = new Loadable(this, () =>
    readKeys(this.params.userInfo.lockUserId, this.params.keyType),
  );

  constructor(private readonly params: ParamsOf<'lockManageKeyList'>) {
    super();
  }

  private get cachedKeys() {
    const { userInfo, keyType } = this.params;
    const hasMovedToOtherUser = (key: LockKeyRecord) => key.lockUserId !== userInfo.lockUserId;
    const keys = userInfo.keys.get(keyTypeInfo[keyType].listClass);
    return keys?.filter((key) => !hasMovedToOtherUser(key));
  }

  override componentDidMount(): void {
    this.addCleanup(
      reaction(
        () => this.cachedKeys,
        (keys) => keys && this.keys.setValue(keys),
        { fireImmediately: true },
      ),
    );
    this.keys.load();
    this.addListener(EventType.EVENT_TYPE_ON_ADD_KEY_SUCCESS, (kind) => {
      if (this.keys.value?.length === 0) {
        // Shows a loading indicator instead of the empty list.
        this.keys.value = undefined;
        this.keys.load();
      }
      if (kind === ble.SELECT_AUTH_FINGER) {
        this.runAfter(SAVE_DELAY_MS, () => this.keys.load());
      }
    });
  }

  override onReturn(): void {
    this.keys.load();
  }
}
