import type { Operation } from '@orsel/foundation/results/Outcome';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { BleMessageController } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { LockKeyRecord } from '@orsel/lockchannel/records/LockKeyRecord';
import { UserController } from '@orsel/lockchannel/UserController';
import { runInAction } from 'mobx';
import type { KeyClass } from '../routes';
import { keyClasses } from './keyLooks';

const users = () => UserController.getInstance();

export const lockUser = (id: number) =>
  BleMessageController.getInstance().lockUsers?.find(({ lockUserId }) => lockUserId === id);

interface ReadingOptions {
  /** The user need not be told when the lock stays silent. */
  isOptional: boolean;
}

/** `BleMessageController` keeps them for all screens. */
export const readUsers = (store: ManagedLockStore, options?: ReadingOptions) =>
  store.ask(() => users().sendUserListFromLock(), ble.BLE_P_CMD_USER_LIST_RET, undefined, {
    isShown: true,
    ...options,
  });

export async function readKeys(
  store: ManagedLockStore,
  owner: number,
  keyType: KeyClass,
  options?: ReadingOptions,
) {
  const { listClass, count } = keyClasses[keyType];
  const keys = await store.ask(
    () => users().sendGetKeysListFromLock(owner, [listClass]),
    ble.BLE_P_CMD_KEY_LIST_RET,
    (told) => told.every(({ lockUserId }) => lockUserId === owner),
    { isShown: true, ...options },
  );
  const user = lockUser(owner);
  if (keys && user) {
    runInAction(() => {
      user[count] = keys.length;
    });
  }
  return keys;
}

/**
 * Has the lock tell anew what a change may have touched, once it has answered or stayed silent. That is also
 * done when the user leaves before: other screens show it too.
 */
export async function thenRead<Answer>(
  store: ManagedLockStore,
  change: Promise<Answer>,
  read: () => Promise<unknown>,
): Promise<{ answer: Answer; reading: Promise<unknown> }> {
  let reading: Promise<unknown> = Promise.resolve();
  const readNow = store.untilUnmount(() => {
    reading = read();
  });
  const answer = await change;
  readNow();
  return { answer, reading };
}

type Send = () => Operation<unknown>;
/** What the lock answers to a change: 0 when it has made it. */
type ChangeCode =
  | typeof ble.BLE_P_CMD_USER_EDIT_RET
  | typeof ble.BLE_P_CMD_KEY_EDIT_RET
  | typeof ble.BLE_P_CMD_KEY_DELETE_RET;

/** Tells whether the lock has changed the user. */
export const changeUser = (store: ManagedLockStore, send: Send) =>
  change(store, send, ble.BLE_P_CMD_USER_EDIT_RET, '修改失败', () =>
    readUsers(store, { isOptional: true }),
  );

interface KeyOnLock {
  readonly keyInfo: LockKeyRecord;
  readonly keyType: KeyClass;
}

/** The same for a key. `owner`: whose it is then. */
export const changeKey = (
  store: ManagedLockStore,
  { keyInfo, keyType }: KeyOnLock,
  send: Send,
  complaint: string,
  owner = keyInfo.lockUserId,
) =>
  change(store, send, ble.BLE_P_CMD_KEY_EDIT_RET, complaint, () =>
    readKeys(store, owner, keyType, { isOptional: true }),
  );

export const deleteKey = (store: ManagedLockStore, { keyInfo, keyType }: KeyOnLock) =>
  change(
    store,
    () => users().sendDeleteKeyFromLock(keyInfo),
    ble.BLE_P_CMD_KEY_DELETE_RET,
    '删除失败',
    () => readKeys(store, keyInfo.lockUserId, keyType, { isOptional: true }),
  );

/**
 * An answer of the lock doesn't say what it is for, and may come late or twice: so it changes no record.
 * What the lock has then, it is asked anew.
 */
function change(
  store: ManagedLockStore,
  send: Send,
  code: ChangeCode,
  complaint: string,
  read: () => Promise<unknown>,
): Promise<boolean> {
  const work = async () => {
    const { answer, reading } = await thenRead(
      store,
      store.ask(send, code, undefined, { isShown: true }),
      read,
    );
    if (answer !== undefined) {
      await reading;
    }
    if (answer) {
      store.pageView.showHUDMessage(complaint);
    }
    return answer === 0;
  };
  return store.whileLoading(work());
}
