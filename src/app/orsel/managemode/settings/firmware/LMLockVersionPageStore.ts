import { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { Loadable } from '@orsel/framework/Loadable';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { dataBLE } from '@orsel/lockchannel/dataBLE';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { managedSettings } from '@orsel/lockchannel/SetController';
import { actionBound } from 'mobx';
import { startFirmwareAction } from './startFirmwareAction';

/** Locks send a backslash and an "r" for each line break. */
const LINE_BREAK = '\\r';

export class LMLockVersionPageStore extends ManagedLockStore {
  readonly name = 'LMLockVersionPageStore';
  readonly releaseNotes = new Loadable(this, readReleaseNotes);

  /** Two words for the same action. The lock determines which one the app shows. */
  get action(): 'upgrade' | 'update' {
    return this.lock && dataBLE.parseIsUpdPage(this.lock.updFlag) ? 'update' : 'upgrade';
  }

  override componentDidMount(): void {
    this.releaseNotes.load();
  }

  @actionBound startUpdate(): Promise<void> {
    return startFirmwareAction(this, this.action);
  }
}

async function readReleaseNotes(): Operation<string> {
  const { data, failure } = await managedLock().requests.sendAndWait(
    () => managedSettings().sendGetNewUpdateDesc(),
    ble.BLE_P_CMD_UPDATE_NOTE_RET,
  );
  if (failure || data.retCode !== 0) {
    return { failure: failure ?? new BaseException() };
  }
  return { data: data.descript.replaceAll(LINE_BREAK, '\n') };
}
