import type { Operation } from '@orsel/foundation/results/Outcome';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { keyIsGone } from '@orsel/lockchannel/losesPhone';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { LockKeyRecord } from '@orsel/lockchannel/records/LockKeyRecord';
import { managedUsers } from '@orsel/lockchannel/UserController';
import type { KeyClass } from '../routes';
import { readKeys, readUsers, thenRead } from './lockRecords';

type Send = () => Operation<unknown>;

interface KeyOnLock {
  readonly keyInfo: LockKeyRecord;
  readonly keyType: KeyClass;
}

/** Whether the lock has changed the user. If not, or if nobody waits for it any more, nothing follows. */
export const changeUser = (store: ManagedLockStore, send: Send): Promise<boolean> =>
  isDone(
    store,
    thenRead(managedLock().questions.ask(send, ble.BLE_P_CMD_USER_EDIT_RET), readUsers),
    '修改失败',
  );

/** The same for a key. `owner`: whose it is then. */
export const changeKey = (
  store: ManagedLockStore,
  { keyInfo, keyType }: KeyOnLock,
  send: Send,
  complaint: string,
  owner = keyInfo.lockUserId,
): Promise<boolean> =>
  isDone(
    store,
    thenRead(managedLock().questions.ask(send, ble.BLE_P_CMD_KEY_EDIT_RET), () =>
      readKeys(owner, keyType),
    ),
    complaint,
  );

export const deleteKey = (
  store: ManagedLockStore,
  { keyInfo, keyType }: KeyOnLock,
): Promise<boolean> =>
  isDone(
    store,
    thenRead(
      managedLock().questions.ask(
        () => managedUsers().sendDeleteKeyFromLock(keyInfo),
        ble.BLE_P_CMD_KEY_DELETE_RET,
      ),
      () => readKeys(keyInfo.lockUserId, keyType),
    ),
    '删除失败',
    keyIsGone,
  );

async function isDone(
  store: ManagedLockStore,
  order: Operation<number>,
  complaint: string,
  good: readonly number[] = [0],
): Promise<boolean> {
  const code = await store.answerOf(order);
  const isGood = code !== undefined && good.includes(code);
  if (code !== undefined && !isGood) {
    store.pageView.showHUDMessage(complaint);
  }
  return isGood;
}
