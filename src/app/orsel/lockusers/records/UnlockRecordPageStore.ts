import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { lastKnown } from '@orsel/framework/lock/lastKnown';
import { leaveWhenLost } from '@orsel/framework/lock/lostAccess';
import { whenLockHasNews } from '@orsel/framework/lock/whenLockPushArrives';
import { PagedList } from '@orsel/framework/widgets/PagedList';
import { isOfTolvin, type TolvinRecord } from '@orsel/generallock/lockCloud';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';

export class UnlockRecordPageStore extends BasePageStore {
  readonly name = 'UnlockRecordPageStore';
  readonly records = new PagedList<TolvinRecord>(this, {
    ask: (...page) =>
      tolvinLocks().getUnlockRecord(this.lockInfo, ...page, this.lockInfo.useKeyType),
    keyOf: ({ md5Value }) => md5Value,
    onFailure: leaveWhenLost(this),
  });

  constructor(readonly lockInfo: CardDeviceInfoModel) {
    super();
  }

  override componentDidMount(): void {
    this.records.beginWith(lastKnown(this.lockInfo).records?.filter(isOfTolvin));
    whenLockHasNews(this, this.lockInfo, this.records.lookAgain);
  }
}
