import type { Operation } from '@orsel/foundation/results/Outcome';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { keyDeletedCodes } from '@orsel/lockchannel/hasDeletedPhone';
import { sendLockCommandAndRead } from '@orsel/lockchannel/lockCommands';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { LockKeyRecord } from '@orsel/lockchannel/records/LockKeyRecord';
import type { LockUserRecord } from '@orsel/lockchannel/records/LockUserRecord';
import { managedUsers } from '@orsel/lockchannel/UserController';
import { resultFormatter } from '../resultFormatter';
import type { KeyType } from '../routes';
import { keyTypeInfo } from './keyTypeInfo';
import { findLockUser, readKeys, readUsers } from './lockRecords';

type Send = () => Operation<unknown>;

interface KeyOnLock {
  readonly keyInfo: LockKeyRecord;
  readonly keyType: KeyType;
}

interface ResultTexts {
  /** Whoever, or whatever, is changed. */
  readonly name: string;
  /** Follows the name for whoever doesn't wait: "已保存". */
  readonly done: string;
  readonly failureText?: string;
}

/** The answer may get lost, but not what has come of the order: the lock tells another `record` then. */
function sendChange(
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
  return sendLockCommandAndRead(sendNow, code, read, () =>
    String(record()) === former ? undefined : { data: 0 },
  );
}

/** Whether the lock has changed the user. If not, or if nobody waits for it any more, nothing follows. */
export const changeUser = (
  store: ManagedLockStore,
  user: LockUserRecord,
  send: Send,
  texts: ResultTexts,
): Promise<boolean> =>
  waitForResult(
    store,
    sendChange(send, ble.BLE_P_CMD_USER_EDIT_RET, readUsers, () => user.editable),
    texts,
  );

/** The same for a key. `owner`: whose it is then, if not the same as before. */
export const changeKey = (
  store: ManagedLockStore,
  { keyInfo, keyType }: KeyOnLock,
  send: Send,
  texts: ResultTexts,
  owner?: number,
): Promise<boolean> =>
  waitForResult(
    store,
    sendChange(
      send,
      ble.BLE_P_CMD_KEY_EDIT_RET,
      () => readKeys(owner ?? keyInfo.lockUserId, keyType),
      () => keyInfo.keyInfoData,
    ),
    texts,
  );

export const deleteKey = (
  store: ManagedLockStore,
  { keyInfo, keyType }: KeyOnLock,
): Promise<void> =>
  leaveAfterDeletion(
    store,
    sendLockCommandAndRead(
      () => managedUsers().sendDeleteKeyFromLock(keyInfo),
      ble.BLE_P_CMD_KEY_DELETE_RET,
      () => readKeys(keyInfo.lockUserId, keyType),
      () => {
        const { keys } = findLockUser(keyInfo.lockUserId) ?? {};
        const isThere = keys
          ?.get(keyTypeInfo[keyType].listClass)
          ?.some(({ keyId }) => keyId === keyInfo.keyId);
        return isThere ? undefined : { data: 0 };
      },
    ),
    keyInfo.displayName,
    keyDeletedCodes,
  );

/**
 * The screen of what is deleted goes with it, whoever waits for that. `gone`: what the lock answers when it no
 * longer has it.
 */
export async function leaveAfterDeletion(
  store: ManagedLockStore,
  order: Operation<number>,
  name: string,
  successCodes: readonly number[],
): Promise<void> {
  const waiting = waitForResult(
    store,
    order,
    { name, done: '已删除', failureText: '删除失败' },
    successCodes,
  );
  const { data } = await order;
  if (data !== undefined && successCodes.includes(data) && !store.isUnmounted) {
    store.pageView.goBack();
  }
  await waiting;
}

async function waitForResult(
  store: ManagedLockStore,
  order: Operation<number>,
  { name, done, failureText = '修改失败' }: ResultTexts,
  successCodes: readonly number[] = [0],
): Promise<boolean> {
  const code = await store.waitForAnswer(order, {
    messageIfUserLeft: resultFormatter(name, done, failureText, successCodes),
  });
  const isGood = code !== undefined && successCodes.includes(code);
  if (code !== undefined && !isGood) {
    store.pageView.showHUDMessage(failureText);
  }
  return isGood;
}
