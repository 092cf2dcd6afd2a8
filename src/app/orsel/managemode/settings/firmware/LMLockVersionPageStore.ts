import { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { Loaded } from '@orsel/framework/Loadable';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { dataBLE } from '@orsel/lockchannel/dataBLE';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { managedSettings } from '@orsel/lockchannel/SetController';
import { actionBound } from 'mobx';
import { startFirmwareWork } from './startFirmwareAction';

/** How the lock breaks a line. */
const LINE_BREAK = '\\r';

export class LMLockVersionPageStore extends ManagedLockStore {
  readonly name = 'LMLockVersionPageStore';
  /** What is new. */
  readonly news = new Loaded(this, readNews);

  get work(): 'upgrade' | 'update' {
    return this.lock && dataBLE.parseIsUpdPage(this.lock.updFlag) ? 'update' : 'upgrade';
  }

  override componentDidMount(): void {
    this.news.load();
  }

  @actionBound begin(): Promise<void> {
    return startFirmwareWork(this, this.work);
  }
}

async function readNews(): Operation<string> {
  const { data, failure } = await managedLock().questions.ask(
    () => managedSettings().sendGetNewUpdateDesc(),
    ble.BLE_P_CMD_UPDATE_NOTE_RET,
  );
  if (failure || data.retCode !== 0) {
    return { failure: failure ?? new BaseException() };
  }
  return { data: data.descript.replaceAll(LINE_BREAK, '\n') };
}
