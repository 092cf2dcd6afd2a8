import { mapOutcome } from '@orsel/foundation/results/mapOutcome';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { shownLogs } from '@orsel/framework/manage/lockLogs';
import {
  type LockMessageHandlers,
  ManagedLockStore,
} from '@orsel/framework/manage/ManagedLockStore';
import { PagedList } from '@orsel/framework/widgets/PagedList';
import { inChinese } from '@orsel/i18n/inChinese';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { ShownLogRecord } from '@orsel/lockchannel/records/LockLogRecord';
import { managedUsers } from '@orsel/lockchannel/UserController';
import { actionBound } from 'mobx';
import { offerRetry, readLogCount } from '../readLogCount';
import { confirmDangerousAction } from './confirmDangerousAction';

/** What the lock itself has noted, newest first. */
export class LMUnlockPageStore extends ManagedLockStore {
  readonly name = 'LMUnlockPageStore';
  readonly records = new PagedList<ShownLogRecord>(this, {
    fetch: (page, pageSize) => this.read(page, pageSize),
    // What happens meanwhile pushes records on to the next page.
    keyOf: ({ time, unlockEventID, userId, keyId }) =>
      [time, unlockEventID, userId, keyId].join(' '),
    pageSize: 10,
    // One page doesn't fill a screen, and only a list that scrolls asks for more.
    onRefreshed: () => this.records.loadMore(),
  });

  protected override readonly lockMessageHandlers: LockMessageHandlers = {
    [ble.BLE_CMD_LOG_CLEAR_EVENTS_RET]: ({ retCode }) => {
      if (retCode === 0) {
        this.records.startWithCached();
      }
    },
  };

  override componentDidMount(): void {
    this.records.refresh();
  }

  private async read(page: number, pageSize: number): Operation<readonly ShownLogRecord[]> {
    const { data: count, failure } = await readLogCount(this, () => this.records.refresh());
    if (failure) {
      return { failure };
    }
    const start = (page - 1) * pageSize;
    const size = Math.min(pageSize, count - start);
    if (size <= 0) {
      return { data: [] };
    }
    const reading = managedLock().requests.sendAndWait(
      () => managedUsers().sendUnlockLogFromLock(start, size),
      ble.BLE_CMD_LOG_READ_EVENTS_RET,
    );
    return mapOutcome(reading, ({ logs }) => shownLogs(logs));
  }

  @actionBound async clear(): Promise<void> {
    if (
      this.records.rows.length > 0 &&
      (await confirmDangerousAction(this, '提示', '您确定要清空门锁日志吗?', inChinese.confirm))
    ) {
      await this.clearNow();
    }
  }

  private async clearNow(): Promise<void> {
    const answer = await this.sendCommand(
      () => managedUsers().sendClearUnlockLogFromLock(),
      ble.BLE_CMD_LOG_CLEAR_EVENTS_RET,
      {
        messageIfUserLeft: ({ retCode }) => (retCode === 0 ? '门锁日志已清空' : '清除开锁记录失败'),
      },
    );
    if (answer && answer.retCode !== 0) {
      offerRetry(this, '清除开锁记录失败，是否重试？', () => this.clearNow());
    }
  }
}
