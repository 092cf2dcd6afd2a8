import type { Operation } from '@orsel/foundation/results/Outcome';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { keyIsGone } from '@orsel/lockchannel/hasDeletedPhone';
import { orderThenRead } from '@orsel/lockchannel/lockCommands';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { LockKeyRecord } from '@orsel/lockchannel/records/LockKeyRecord';
import type { LockUserRecord } from '@orsel/lockchannel/records/LockUserRecord';
import { managedUsers } from '@orsel/lockchannel/UserController';
import { endOf } from '../resultFormatter';
import type { KeyClass } from '../routes';
import { keyClasses } from './keyTypeInfo';
import { lockUser, readKeys, readUsers } from './lockRecords';

type Send = () => Operation<unknown>;

interface KeyOnLock {
  readonly keyInfo: LockKeyRecord;
  readonly keyType: KeyClass;
}

interface Words {
  /** Whoever, or whatever, is changed. */
  readonly name: string;
  /** Follows the name for whoever doesn't wait: "已保存". */
  readonly done: string;
  readonly complaint?: string;
}

/** The answer may get lost, but not what has come of the order: the lock tells another `record` then. */
function edit(
  send: Send,
  code: typeof ble.BLE_P_CMD_USER_EDIT_RET | typeof ble.BLE_P_CMD_KEY_EDIT_RET,
  read: () => Operation<unknown>,
  record: () => Uint8Array,
): Operation<number> {
  let former: string;
  const sendNow = () => {
    former = String(record());
    return send();
  };
  return orderThenRead(sendNow, code, read, () =>
    String(record()) === former ? undefined : { data: 0 },
  );
}

/** Whether the lock has changed the user. If not, or if nobody waits for it any more, nothing follows. */
export const changeUser = (
  store: ManagedLockStore,
  user: LockUserRecord,
  send: Send,
  words: Words,
): Promise<boolean> =>
  isDone(
    store,
    edit(send, ble.BLE_P_CMD_USER_EDIT_RET, readUsers, () => user.editable),
    words,
  );

/** The same for a key. `owner`: whose it is then, if not the same as before. */
export const changeKey = (
  store: ManagedLockStore,
  { keyInfo, keyType }: KeyOnLock,
  send: Send,
  words: Words,
  owner?: number,
): Promise<boolean> =>
  isDone(
    store,
    edit(
      send,
      ble.BLE_P_CMD_KEY_EDIT_RET,
      () => readKeys(owner ?? keyInfo.lockUserId, keyType),
      () => keyInfo.keyInfoData,
    ),
    words,
  );

export const deleteKey = (
  store: ManagedLockStore,
  { keyInfo, keyType }: KeyOnLock,
): Promise<void> =>
  followDeletion(
    store,
    orderThenRead(
      () => managedUsers().sendDeleteKeyFromLock(keyInfo),
      ble.BLE_P_CMD_KEY_DELETE_RET,
      () => readKeys(keyInfo.lockUserId, keyType),
      () => {
        const { keys } = lockUser(keyInfo.lockUserId) ?? {};
        const isThere = keys
          ?.get(keyClasses[keyType].listClass)
          ?.some(({ keyId }) => keyId === keyInfo.keyId);
        return isThere ? undefined : { data: 0 };
      },
    ),
    keyInfo.displayName,
    keyIsGone,
  );

/**
 * The screen of what is deleted goes with it, whoever waits for that. `gone`: what the lock answers when it no
 * longer has it.
 */
export async function followDeletion(
  store: ManagedLockStore,
  order: Operation<number>,
  name: string,
  gone: readonly number[],
): Promise<void> {
  const waiting = isDone(store, order, { name, done: '已删除', complaint: '删除失败' }, gone);
  const { data } = await order;
  if (data !== undefined && gone.includes(data) && !store.hasEnded) {
    store.pageView.goBack();
  }
  await waiting;
}

async function isDone(
  store: ManagedLockStore,
  order: Operation<number>,
  { name, done, complaint = '修改失败' }: Words,
  good: readonly number[] = [0],
): Promise<boolean> {
  const code = await store.answerOf(order, { done: endOf(name, done, complaint, good) });
  const isGood = code !== undefined && good.includes(code);
  if (code !== undefined && !isGood) {
    store.pageView.showHUDMessage(complaint);
  }
  return isGood;
}
