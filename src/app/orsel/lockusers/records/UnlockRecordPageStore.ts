import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { PagedList } from '@orsel/framework/widgets/PagedList';
import type { TolvinRecord } from '@orsel/generallock/lockCloud';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';

export class UnlockRecordPageStore extends BasePageStore {
  readonly name = 'UnlockRecordPageStore';
  readonly records = new PagedList<TolvinRecord>(this, {
    ask: (...page) =>
      LocalManagerController.getInstance().getUnlockRecord(
        this.lockInfo,
        ...page,
        this.lockInfo.useKeyType,
      ),
    keyOf: ({ md5Value }) => md5Value,
  });

  constructor(readonly lockInfo: CardDeviceInfoModel) {
    super();
  }

  override componentDidMount(): void {
    this.records.refresh();
  }
}
