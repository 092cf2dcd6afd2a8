import type { D1WarningRecord } from '@orsel/cloud/api/responses/d1';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { lastKnown } from '@orsel/framework/lock/lastKnown';
import { goHomeIfAccessLost } from '@orsel/framework/lock/lostAccess';
import { whenLockPushArrives } from '@orsel/framework/lock/whenLockPushArrives';
import type { ParamsOf } from '@orsel/framework/routes';
import { PagedList } from '@orsel/framework/widgets/PagedList';
import { type D1Record, isD1Record } from '@orsel/generallock/lockCloud';
import { d1Locks } from '@orsel/lockfamilies/SmartLockLocalController';
import { actionBound, observable } from 'mobx';

export type D1Alarm = D1WarningRecord & Pick<D1Record, 'md5Value'>;

const keyOf = ({ md5Value }: Pick<D1Record, 'md5Value'>) => md5Value;

const RecordTab = { UNLOCKS: 0, ALARMS: 1 } as const;

export class D1UnlockRecordPageStore extends BasePageStore {
  readonly name = 'D1UnlockRecordPageStore';
  @observable accessor tab: number = RecordTab.UNLOCKS;
  @observable accessor showUnreadMark: boolean;

  // The cloud of D1 locks counts pages from 0, `PagedList` from 1.
  readonly unlocks = new PagedList<D1Record>(this, {
    fetch: (page, size) => d1Locks().getUnlockRecord(this.lockInfo.lockSn, page - 1, size),
    keyOf,
    onFailure: goHomeIfAccessLost(this),
  });
  readonly alarms = new PagedList<D1Alarm>(this, {
    fetch: (page, size) => d1Locks().getWarningRecord(this.lockInfo.lockSn, page - 1, size),
    keyOf,
    onFailure: goHomeIfAccessLost(this),
    // Not called for the first response: `hasUnread` already covers those alarms.
    onFirstRowChanged: ({ triggerTime }, previousFirst) => {
      // The `md5Value` of an alarm changes when its photo arrives. Only a later time means a new alarm.
      const isNewer = triggerTime > (previousFirst?.triggerTime ?? 0);
      this.showUnreadMark ||= isNewer && this.tab !== RecordTab.ALARMS;
    },
  });

  private readonly lockInfo: CardDeviceInfoModel;

  constructor({ lockInfo, hasUnread = false }: ParamsOf<'d1UnlockRecord'>) {
    super();
    this.lockInfo = lockInfo;
    this.showUnreadMark = hasUnread;
  }

  override componentDidMount(): void {
    this.unlocks.startWithCached(lastKnown(this.lockInfo).records?.filter(isD1Record));
    this.alarms.refresh();
    whenLockPushArrives(this, this.lockInfo, () => {
      this.unlocks.refreshSilently();
      this.alarms.refreshSilently();
    });
  }

  @actionBound selectTab(tab: number): void {
    this.tab = tab;
    this.showUnreadMark &&= tab !== RecordTab.ALARMS;
  }
}
