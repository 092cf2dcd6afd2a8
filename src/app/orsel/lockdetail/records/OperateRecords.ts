import type { ResultStore } from '@orsel/foundation/results/Receiver';
import { PagedList } from '@orsel/framework/widgets/PagedList';
import { GeneralLocalManagerController } from '@orsel/generallock/GeneralLocalManagerController';
import type { DeviceDynamicRecord } from '@orsel/generallock/records/DeviceDynamicRecord';
import type { CardDeviceInfoModel } from '@orsel/home/devices/CardDeviceInfoModel';
import { action, observableRef } from 'mobx';

interface Owner extends ResultStore {
  readonly hasEnded: boolean;
}

/** What was done at a lock and with it, lately or on the day that the user has chosen. */
export class OperateRecords extends PagedList<DeviceDynamicRecord> {
  @observableRef accessor day: Date | undefined;

  constructor(owner: Owner, card: CardDeviceInfoModel) {
    super(owner, {
      ask: (to, ...page) => {
        const controller = GeneralLocalManagerController.getInstance();
        if (this.day) {
          const date = Math.trunc(this.day.getTime() / 1000);
          controller.getOperateRecordByDate(to, card, date, ...page);
        } else {
          controller.getOperateRecord(to, card, ...page);
        }
      },
      keyOf: ({ md5Value }) => md5Value,
    });
  }

  @action showDay(day: Date): void {
    this.day = day;
    super.refresh();
  }

  /** Pulling the list down also leaves the chosen day. */
  @action override refresh(): void {
    this.day = undefined;
    super.refresh();
  }
}
