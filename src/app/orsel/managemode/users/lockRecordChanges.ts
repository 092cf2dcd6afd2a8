import type { Operation } from '@orsel/foundation/results/Outcome';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { keyDeletedCodes } from '@orsel/lockchannel/hasDeletedPhoneKey';
import { sendLockCommandAndRefresh } from '@orsel/lockchannel/lockCommands';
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
  /** Name of the changed user or key. */
  readonly name: string;
  /** Appears after the name if the user has stopped waiting, e.g. "已保存". */
  readonly successText: string;
  readonly failureText?: string;
}

/**
 * Sends a command that changes a user or key, then reads the record again, which updates it in place. If the
 * answer is lost, a change in the record proves that the lock has executed the command.
 */
function sendEditCommand(
  send: Send,
  code: typeof ble.BLE_P_CMD_USER_EDIT_RET | typeof ble.BLE_P_CMD_KEY_EDIT_RET,
  readFromLock: () => Operation<unknown>,
  getRecordBytes: () => Uint8Array,
): Operation<number> {
  let bytesBefore: string;
  const sendNow = () => {
    // Not read earlier, because queued commands may still change the record.
    bytesBefore = String(getRecordBytes());
    return send();
  };
  return sendLockCommandAndRefresh(sendNow, code, readFromLock, () =>
    String(getRecordBytes()) === bytesBefore ? undefined : { data: 0 },
  );
}

/** Resolves to false after a failure or if the user stops waiting. */
export const changeUser = (
  store: ManagedLockStore,
  user: LockUserRecord,
  send: Send,
  texts: ResultTexts,
): Promise<boolean> =>
  waitForResult(
    store,
    sendEditCommand(send, ble.BLE_P_CMD_USER_EDIT_RET, readUsers, () => user.editableBytes),
    texts,
  );

export const changeKey = (
  store: ManagedLockStore,
  { keyInfo, keyType }: KeyOnLock,
  send: Send,
  texts: ResultTexts,
  newOwnerId?: number,
): Promise<boolean> =>
  waitForResult(
    store,
    sendEditCommand(
      send,
      ble.BLE_P_CMD_KEY_EDIT_RET,
      () => readKeys(newOwnerId ?? keyInfo.lockUserId, keyType),
      () => keyInfo.keyInfoData,
    ),
    texts,
  );

export const deleteKeyAndGoBack = (
  store: ManagedLockStore,
  { keyInfo, keyType }: KeyOnLock,
): Promise<void> =>
  leaveAfterDeletion(
    store,
    sendLockCommandAndRefresh(
      () => managedUsers().sendDeleteKeyFromLock(keyInfo),
      ble.BLE_P_CMD_KEY_DELETE_RET,
      () => readKeys(keyInfo.lockUserId, keyType),
      // If the answer is lost, the missing key proves the deletion.
      () => {
        const { keys } = findLockUser(keyInfo.lockUserId) ?? {};
        const exists = keys
          ?.get(keyTypeInfo[keyType].listClass)
          ?.some(({ keyId }) => keyId === keyInfo.keyId);
        return exists ? undefined : { data: 0 };
      },
    ),
    keyInfo.displayName,
    keyDeletedCodes,
  );

/** Closes the screen after a successful deletion, even if the user has stopped waiting for it. */
export async function leaveAfterDeletion(
  store: ManagedLockStore,
  request: Operation<number>,
  name: string,
  successCodes: readonly number[],
): Promise<void> {
  const result = waitForResult(
    store,
    request,
    { name, successText: '已删除', failureText: '删除失败' },
    successCodes,
  );
  const { data } = await request;
  if (data !== undefined && successCodes.includes(data) && !store.isUnmounted) {
    store.pageView.goBack();
  }
  await result;
}

async function waitForResult(
  store: ManagedLockStore,
  request: Operation<number>,
  { name, successText, failureText = '修改失败' }: ResultTexts,
  successCodes: readonly number[] = [0],
): Promise<boolean> {
  const code = await store.waitForAnswer(request, {
    messageIfUserLeft: resultFormatter(name, successText, failureText, successCodes),
  });
  const isSuccess = code !== undefined && successCodes.includes(code);
  if (code !== undefined && !isSuccess) {
    store.pageView.showHUDMessage(failureText);
  }
  return isSuccess;
}
