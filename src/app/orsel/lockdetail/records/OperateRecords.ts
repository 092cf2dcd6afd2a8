import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { goHomeIfAccessLost } from '@orsel/framework/lock/lostAccess';
import { PagedList } from '@orsel/framework/widgets/PagedList';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import type { DeviceDynamicRecord } from '@orsel/generallock/records/DeviceDynamicRecord';
import { action, observableRef } from 'mobx';

/** What was done at a lock and with it, lately or on the day that the user has chosen. */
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
    this.loadDay(day);
  }

  /** Pulling the list down also leaves the chosen day. */
  override refresh(): void {
    if (this.day) {
      this.loadDay(undefined);
    } else {
      super.refresh();
    }
  }

  /** What is there belongs to other days, and goes at once: the next records may not come. */
  @action private loadDay(day: Date | undefined) {
    this.day = day;
    this.rows = [];
    this.hasLoaded = false;
    this.reload();
  }
}
