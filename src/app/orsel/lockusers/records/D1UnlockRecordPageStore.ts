import type { D1WarningRecord } from '@orsel/cloud/api/answers/d1';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import type { ParamsOf } from '@orsel/framework/routes';
import { PagedList } from '@orsel/framework/widgets/PagedList';
import type { D1Record } from '@orsel/generallock/lockCloud';
import { SmartLockLocalController } from '@orsel/lockfamilies/SmartLockLocalController';
import { actionBound, observable } from 'mobx';

export type D1Alarm = D1WarningRecord & Pick<D1Record, 'md5Value'>;

const locks = () => SmartLockLocalController.getInstance();
const keyOf = ({ md5Value }: Pick<D1Record, 'md5Value'>) => md5Value;

/** The place of each list among the tabs. */
const RecordTab = { UNLOCKS: 0, ALARMS: 1 } as const;

export class D1UnlockRecordPageStore extends BasePageStore {
  readonly name = 'D1UnlockRecordPageStore';
  @observable accessor tab: number = RecordTab.UNLOCKS;
  /** There are alarms that the user has not seen. */
  @observable accessor showUnreadMark: boolean;

  // The cloud counts its pages from 0.
  readonly unlocks = new PagedList<D1Record>(this, {
    ask: (page, size) => locks().getUnlockRecord(this.lockSn, page - 1, size),
    keyOf,
  });
  readonly alarms = new PagedList<D1Alarm>(this, {
    ask: (page, size) => locks().getWarningRecord(this.lockSn, page - 1, size),
    keyOf,
  });

  private readonly lockSn: string;

  constructor({ lockInfo, hasUnread = false }: ParamsOf<'d1UnlockRecord'>) {
    super();
    this.lockSn = lockInfo.lockSn;
    this.showUnreadMark = hasUnread;
  }

  override componentDidMount(): void {
    this.unlocks.refresh();
    this.alarms.refresh();
  }

  @actionBound choose(tab: number): void {
    this.tab = tab;
    this.showUnreadMark &&= tab !== RecordTab.ALARMS;
  }
}
