import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { goHomeIfAccessLost } from '@orsel/framework/lock/lostAccess';
import { PagedList } from '@orsel/framework/widgets/PagedList';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import type { DeviceDynamicRecord } from '@orsel/generallock/records/DeviceDynamicRecord';
import { action, observableRef } from 'mobx';

/** A lock's latest operation records, or those of the selected day. */
export class OperateRecords extends PagedList<DeviceDynamicRecord> {
  @observableRef accessor day: Date | undefined;

  constructor(store: BasePageStore, card: CardDeviceInfoModel) {
    super(store, {
      fetch: (...page) => {
        const controller = generalLocks();
        if (!this.day) {
          return controller.getOperateRecord(card, ...page);
        }
        const date = Math.trunc(this.day.getTime() / 1000);
        return controller.getOperateRecordByDate(card, date, ...page);
      },
      keyOf: ({ md5Value }) => md5Value,
      onFailure: goHomeIfAccessLost(store),
    });
  }

  showDay(day: Date): void {
    this.setDayAndReload(day);
  }

  /** Pull-to-refresh also clears the selected day. */
  override refresh(): void {
    if (this.day) {
      this.setDayAndReload(undefined);
    } else {
      super.refresh();
    }
  }

  /** Clears the list first: if the request fails, records of other days must not stay. */
  @action private setDayAndReload(day: Date | undefined) {
    this.day = day;
    this.rows = [];
    this.hasLoaded = false;
    this.reload();
  }
}
