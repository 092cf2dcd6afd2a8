import { given } from '@orsel/foundation/results/mapOutcome';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { listClassOf } from '@orsel/lockchannel/keyKinds';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { LockKeyRecord } from '@orsel/lockchannel/records/LockKeyRecord';
import type { LockUserRecord } from '@orsel/lockchannel/records/LockUserRecord';
import { managedUsers } from '@orsel/lockchannel/UserController';
import { runInAction } from 'mobx';
import type { KeyClass } from '../routes';
import { keyClasses } from './keyTypeInfo';

// What the lock has is the same for all screens: `BleMessageController` keeps the users, whose records are
// shared. So none of this depends on the screen that asks.

export const lockUser = (id: number) =>
  managedLock().lockUsers?.find(({ lockUserId }) => lockUserId === id);

export const readUsers = (): Operation<readonly LockUserRecord[]> =>
  managedLock().questions.ask(
    () => managedUsers().sendUserListFromLock(),
    ble.BLE_P_CMD_USER_LIST_RET,
  );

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
