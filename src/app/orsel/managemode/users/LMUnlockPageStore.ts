import { mapOutcome } from '@orsel/foundation/results/mapOutcome';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { toShownLogs } from '@orsel/framework/manage/lockLogs';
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

/** The lock's log. */
export class LMUnlockPageStore extends ManagedLockStore {
  readonly name = 'LMUnlockPageStore';
  readonly records = new PagedList<ShownLogRecord>(this, {
    fetch: (page, pageSize) => this.fetchPage(page, pageSize),
    keyOf: ({ time, unlockEventID, userId, keyId }) =>
      [time, unlockEventID, userId, keyId].join(' '),
    pageSize: 10,
    // One page doesn't fill the screen.
    onRefreshed: () => this.records.loadMore(),
  });

  protected override readonly lockMessageHandlers: LockMessageHandlers = {
    [ble.BLE_CMD_LOG_CLEAR_EVENTS_RET]: ({ retCode }) => {
      if (retCode === 0) {
        // Called without rows, this empties the list and reloads it.
        this.records.startWithCached();
      }
    },
  };

  override componentDidMount(): void {
    this.records.refresh();
  }

  private async fetchPage(page: number, pageSize: number): Operation<readonly ShownLogRecord[]> {
    // The callback runs if the user retries after an error.
    const { data: count, failure } = await readLogCount(this, () => this.records.refresh());
    if (failure) {
      return { failure };
    }
    const start = (page - 1) * pageSize;
    const size = Math.min(pageSize, count - start);
    if (size <= 0) {
      return { data: [] };
    }
    const request = managedLock().requests.sendAndWait(
      () => managedUsers().sendUnlockLogFromLock(start, size),
      ble.BLE_CMD_LOG_READ_EVENTS_RET,
    );
    return mapOutcome(request, ({ logs }) => toShownLogs(logs));
  }

  @actionBound async clear(): Promise<void> {
    if (
      this.records.rows.length > 0 &&
      (await confirmDangerousAction(this, '提示', '您确定要清空门锁日志吗?', inChinese.confirm))
    ) {
      await this.sendClearCommand();
    }
  }

  private async sendClearCommand(): Promise<void> {
    const answer = await this.sendCommand(
      () => managedUsers().sendClearUnlockLogFromLock(),
      ble.BLE_CMD_LOG_CLEAR_EVENTS_RET,
      {
        messageIfUserLeft: ({ retCode }) => (retCode === 0 ? '门锁日志已清空' : '清除开锁记录失败'),
      },
    );
    if (answer && answer.retCode !== 0) {
      offerRetry(this, '清除开锁记录失败，是否重试？', () => this.sendClearCommand());
    }
  }
}
