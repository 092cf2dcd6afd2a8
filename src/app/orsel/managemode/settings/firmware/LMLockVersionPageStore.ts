import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { dataBLE } from '@orsel/lockchannel/dataBLE';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { SetController } from '@orsel/lockchannel/SetController';
import { observable, runInAction } from 'mobx';
import { startFirmwareWork } from './startFirmwareWork';

/** How the lock breaks a line. */
const LINE_BREAK = '\\r';

export class LMLockVersionPageStore extends ManagedLockStore {
  readonly name = 'LMLockVersionPageStore';
  /** What is new; nothing before the lock has told it. */
  @observable accessor news: string | undefined;
  @observable accessor hasFailed = false;

  get work(): 'upgrade' | 'update' {
    return this.lock && dataBLE.parseIsUpdPage(this.lock.updFlag) ? 'update' : 'upgrade';
  }

  override componentDidMount(): void {
    this.loadNews();
  }

  readonly loadNews = async (): Promise<void> => {
    runInAction(() => {
      this.hasFailed = false;
    });
    const answer = await this.ask(
      () => SetController.getInstance().sendGetNewUpdateDesc(),
      ble.BLE_P_CMD_UPDATE_NOTE_RET,
      undefined,
      { isShown: true },
    );
    runInAction(() => {
      this.hasFailed = answer?.retCode !== 0;
      this.news = this.hasFailed ? undefined : answer?.descript.replaceAll(LINE_BREAK, '\n');
    });
  };

  readonly begin = (): Promise<void> => startFirmwareWork(this, this.work);
}
