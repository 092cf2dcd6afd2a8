import { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { confirm } from '@orsel/framework/dialogs/confirm';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { inChinese } from '@orsel/i18n/inChinese';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { managedUsers } from '@orsel/lockchannel/UserController';

export async function offerRetry(
  { pageView }: ManagedLockStore,
  content: string,
  retry: () => unknown,
): Promise<void> {
  const buttons = { canBtnTxt: inChinese.cancel, confirmBtnTxt: '重试' };
  if (await confirm(pageView, { content, ...buttons })) {
    retry();
  }
}

/** If the lock reports an error, shows a popup that can call `retry`. */
export async function readLogCount(
  store: ManagedLockStore,
  retry: () => unknown,
): Operation<number> {
  const outcome = await managedLock().requests.sendAndWait(
    () => managedUsers().sendUnlockLogCountFromLock(),
    ble.BLE_CMD_LOG_GET_EVENT_COUNT_RET,
  );
  if (outcome.failure) {
    return outcome;
  }
  if (outcome.data.retCode !== 0) {
    offerRetry(store, '获取开锁记录条数失败，是否重试？', retry);
    // This failure has no message, because the popup shows the error.
    return { failure: new BaseException() };
  }
  return { data: outcome.data.count };
}
