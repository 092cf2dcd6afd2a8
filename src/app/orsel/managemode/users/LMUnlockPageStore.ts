import { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Outcome } from '@orsel/foundation/results/Outcome';
import { shownLogs } from '@orsel/framework/manage/lockLogs';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { PagedList } from '@orsel/framework/widgets/PagedList';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { ShownLogRecord } from '@orsel/lockchannel/records/LockLogRecord';
import { UserController } from '@orsel/lockchannel/UserController';
import { askBefore } from './askBefore';

const users = () => UserController.getInstance();

/** The user has read already why there are no records. */
const failed = () => ({ failure: new BaseException() });

/** What the lock itself has noted, newest first. */
export class LMUnlockPageStore extends ManagedLockStore {
  readonly name = 'LMUnlockPageStore';
  readonly records = new PagedList<ShownLogRecord>(this, {
    ask: (page, pageSize) => this.read(page, pageSize),
    // What happens meanwhile pushes records on to the next page.
    keyOf: ({ time, unlockEventID, userId, keyId }) =>
      [time, unlockEventID, userId, keyId].join(' '),
    pageSize: 10,
    // One page doesn't fill a screen, and only a list that scrolls asks for more.
    onRefreshed: () => this.records.loadMore(),
  });

  override componentDidMount(): void {
    this.records.refresh();
  }

  private async read(page: number, pageSize: number): Promise<Outcome<readonly ShownLogRecord[]>> {
    const count = await this.readCount();
    if (count === undefined) {
      return failed();
    }
    const start = (page - 1) * pageSize;
    const size = Math.min(pageSize, count - start);
    if (size <= 0) {
      return { data: [] };
    }
    const answer = await this.ask(
      () => users().sendUnlockLogFromLock(start, size),
      ble.BLE_CMD_LOG_READ_EVENTS_RET,
      undefined,
      { isShown: true },
    );
    // A refusal looks like an empty answer.
    return answer?.logs.length ? { data: shownLogs(answer.logs) } : failed();
  }

  /** It grows while somebody reads. */
  private async readCount(): Promise<number | undefined> {
    const answer = await this.ask(
      () => users().sendUnlockLogCountFromLock(),
      ble.BLE_CMD_LOG_GET_EVENT_COUNT_RET,
      undefined,
      { isShown: true },
    );
    if (answer && answer.retCode !== 0) {
      this.offerRetry('获取开锁记录条数失败，是否重试？', () => this.records.refresh());
      return undefined;
    }
    return answer?.count;
  }

  readonly clear = async (): Promise<void> => {
    if (
      this.records.rows.length > 0 &&
      (await askBefore(this, '提示', '您确定要清空门锁日志吗?', '确定'))
    ) {
      await this.clearNow();
    }
  };

  private async clearNow(): Promise<void> {
    const answer = await this.ask(
      () => users().sendClearUnlockLogFromLock(),
      ble.BLE_CMD_LOG_CLEAR_EVENTS_RET,
    );
    if (answer?.retCode === 0) {
      this.records.refresh();
    } else if (answer) {
      this.offerRetry('清除开锁记录失败，是否重试？', () => this.clearNow());
    }
  }

  private offerRetry(content: string, confirmBtnOnPress: () => void) {
    this.pageView.showWarnPopup({
      content,
      canBtnTxt: '取消',
      confirmBtnTxt: '重试',
      confirmBtnOnPress,
    });
  }
}
