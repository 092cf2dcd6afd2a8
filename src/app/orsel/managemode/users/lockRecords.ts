import { BaseException } from '@orsel/foundation/errors/BaseException';
import { given } from '@orsel/foundation/results/given';
import type { Operation, Outcome } from '@orsel/foundation/results/Outcome';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { listClassOf } from '@orsel/lockchannel/keyKinds';
import type { LockMessage } from '@orsel/lockchannel/LockMessage';
import type { MessageCode, MessageData } from '@orsel/lockchannel/LockQuestions';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { LockKeyRecord } from '@orsel/lockchannel/records/LockKeyRecord';
import type { LockUserRecord } from '@orsel/lockchannel/records/LockUserRecord';
import { managedUsers } from '@orsel/lockchannel/UserController';
import { runInAction } from 'mobx';
import type { KeyClass } from '../routes';
import { keyClasses } from './keyLooks';

// What the lock has is the same for all screens: `BleMessageController` keeps the users, whose records are
// shared. So none of this depends on the screen that asks.

export const lockUser = (id: number) =>
  managedLock().lockUsers?.find(({ lockUserId }) => lockUserId === id);

export const readUsers = (): Operation<readonly LockUserRecord[]> =>
  managedLock().questions.ask(
    () => managedUsers().sendUserListFromLock(),
    ble.BLE_P_CMD_USER_LIST_RET,
  );

export const readLock = (): Operation<unknown> => managedLock().readLockInfo();

export function readKeys(owner: number, keyType: KeyClass): Operation<readonly LockKeyRecord[]> {
  const { listClass, count } = keyClasses[keyType];
  const question = managedLock().questions.ask(
    () => managedUsers().sendGetKeysListFromLock(owner, [listClass]),
    ble.BLE_P_CMD_KEY_LIST_RET,
    {
      isAnswer: (keys) =>
        keys.every((key) => key.lockUserId === owner && listClassOf(key.keyId) === listClass),
    },
  );
  return given(question, (keys) => {
    const user = lockUser(owner);
    runInAction(() => {
      if (user) {
        user[count] = keys.length;
        user.keys.set(listClass, keys);
      }
    });
    return keys;
  });
}

/**
 * Gives the lock an order, and has it tell anew what that may have touched, whatever it has answered: that may have
 * come late, or not at all. Who hears that it went well finds it done. The next such order goes out after that: it
 * names all of a record, not only what it changes. `proof` gives the answer that was lost, where what the lock has
 * told shows that it has carried the order out.
 */
export function orderThenRead<Of extends MessageCode>(
  send: () => Operation<unknown>,
  code: Of,
  read: () => Operation<unknown>,
  proof?: () => Outcome<MessageData<Of>> | undefined,
): Operation<MessageData<Of>> {
  const lock = managedLock();
  const { lockSn, questions } = lock;
  return lock.inTurn(async () => {
    if (lock.lockSn !== lockSn) {
      // The user is at another door by now.
      return { failure: new BaseException() };
    }
    const outcome = await questions.ask(send, code);
    const reading = read();
    if (outcome.failure && !proof) {
      return outcome;
    }
    const { failure } = await reading;
    if (failure && !outcome.failure) {
      // It is done. An order that names the record as it was before would undo it.
      await read();
    }
    const lost = outcome.failure && !failure && proof?.();
    if (!lost) {
      return outcome;
    }
    lock.followPhone({ cmd: code, data: lost.data } as LockMessage);
    return lost;
  });
}
