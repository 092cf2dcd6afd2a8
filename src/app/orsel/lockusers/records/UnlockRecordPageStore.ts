import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { lastKnown } from '@orsel/framework/lock/lastKnown';
import { goHomeIfAccessLost } from '@orsel/framework/lock/lostAccess';
import { whenLockPushArrives } from '@orsel/framework/lock/whenLockPushArrives';
import { PagedList } from '@orsel/framework/widgets/PagedList';
import { isTolvinRecord, type TolvinRecord } from '@orsel/generallock/lockCloud';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';

export class UnlockRecordPageStore extends BasePageStore {
  readonly name = 'UnlockRecordPageStore';
  readonly records = new PagedList<TolvinRecord>(this, {
    fetch: (...pageAndSize) =>
      tolvinLocks().getUnlockRecord(this.lockInfo, ...pageAndSize, this.lockInfo.useKeyType),
    keyOf: ({ md5Value }) => md5Value,
    onFailure: goHomeIfAccessLost(this),
  });

  constructor(readonly lockInfo: CardDeviceInfoModel) {
    super();
  }

  override componentDidMount(): void {
    this.records.startWithCached(lastKnown(this.lockInfo).records?.filter(isTolvinRecord));
    whenLockPushArrives(this, this.lockInfo, this.records.refreshSilently);
  }
}
